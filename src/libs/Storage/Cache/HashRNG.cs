namespace Kestro.Bundles.FileCache.Utils;

/// <summary>Noise by position: the same on every run and device, without state. What is written with these numbers is
/// only read with them.</summary>
public static class HashRNG
{
    const long First = 0xB5297A4D,
        Addend = 0x68E31DA4,
        Second = 0x1B56C4E9,
        Modulus = 0xFFFFFFFB;

    public static uint MakeValue(long position, long seed)
    {
        unchecked
        {
            var value = position * First + seed;
            value ^= value >> 8;
            value += Addend;
            value ^= value << 8;
            value *= Second;
            value ^= value >> 8;
            return (uint)(value % Modulus);
        }
    }
}
