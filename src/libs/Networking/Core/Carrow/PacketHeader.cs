namespace Carrow;

/// <summary>First byte of a frame. It says how many bytes the length takes and whether the body is
/// compressed.</summary>
public static class PacketHeader
{
    public const byte BIT_TINY = 1,
        BIT_COMPRESS = 2;

    public static bool IsValid(byte header) => header < 4;

    public static bool IsTiny(byte header) => (header & BIT_TINY) != 0;

    public static bool IsCompressed(byte header) => (header & BIT_COMPRESS) != 0;

    public static byte Create(bool tiny, bool compressed) =>
        (byte)((tiny ? BIT_TINY : 0) | (compressed ? BIT_COMPRESS : 0));
}
