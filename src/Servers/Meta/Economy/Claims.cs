using Google.Protobuf;

namespace Pexa.Servers;

/// <summary>Which rewards of a track are taken, a bit each.</summary>
static class Claims
{
    public static bool Has(ByteString bits, int index) =>
        index >= 0 && index / 8 < bits.Length && (bits[index / 8] & (1 << index % 8)) != 0;

    /// <summary>The caller has made sure that the rewards exist.</summary>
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

    /// <summary>The same text for the same claims, however many empty bytes follow them.</summary>
    public static string Describe(ByteString? bits) =>
        Convert.ToHexString((bits ?? ByteString.Empty).Span.TrimEnd((byte)0));
}
