namespace Kestro.Bundles.FileCache.Utils;

/// <summary>Returns pseudo-random numbers by position, equal on every run and device. Existing files depend on these
/// numbers, so never change them.</summary>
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
