namespace Kestro.Utils;

/// <summary>Combines byte arrays. If one of them is null, the other one is returned itself.</summary>
public static class ByteArrayExtensions
{
    public static byte[]? Add(this byte[]? input, byte[]? addition) =>
        input == null ? addition
        : addition == null ? input
        : [.. input, .. addition];

    /// <summary>Combines two arrays with XOR. The result has the length of the shorter one.</summary>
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
