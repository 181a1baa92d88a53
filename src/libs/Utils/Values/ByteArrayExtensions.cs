namespace Kestro.Utils;

/// <summary>An absent array counts for nothing: the other one itself is the result.</summary>
public static class ByteArrayExtensions
{
    public static byte[]? Add(this byte[]? input, byte[]? addition) =>
        input == null ? addition
        : addition == null ? input
        : [.. input, .. addition];

    /// <summary>As long as the shorter of the two.</summary>
    public static byte[]? Xor(this byte[]? input, byte[]? addition)
    {
        if (input == null || addition == null)
            return input ?? addition;
        var result = new byte[Math.Min(input.Length, addition.Length)];
        for (var i = 0; i < result.Length; i++)
            result[i] = (byte)(input[i] ^ addition[i]);
        return result;
    }
}
