using Google.Protobuf;

namespace Pexa.Servers;

/// <summary>Records which rewards of a track have been claimed, as one bit for each reward.</summary>
static class Claims
{
    public static bool Has(ByteString bits, int index) =>
        index >= 0 && index / 8 < bits.Length && (bits[index / 8] & (1 << index % 8)) != 0;

    /// <summary>Returns the bits with these rewards marked as claimed. The caller must have checked that the rewards
    /// exist.</summary>
    public static ByteString With(ByteString bits, params IEnumerable<int> indexes)
    {
        var bytes = bits.ToByteArray();
        foreach (var index in indexes)
        {
            if (bytes.Length <= index / 8)
                Array.Resize(ref bytes, index / 8 + 1);
            bytes[index / 8] |= (byte)(1 << index % 8);
        }
        return ByteString.CopyFrom(bytes);
    }

    /// <summary>Returns the claims as a text for comparisons. Trailing empty bytes make no difference.</summary>
    public static string Describe(ByteString? bits) =>
        Convert.ToHexString((bits ?? ByteString.Empty).Span.TrimEnd((byte)0));
}
