using System.Numerics;

namespace Kestro.QuibGF.State.Utils;

/// <summary>Computes the hash of a name step by step. Each string starts with a new block. A to Z count as a to
/// z.</summary>
public struct MurMurHash3(uint seed)
{
    public const uint SEED = 180591;
    public const byte UPPER_TO_LOWER_CASE_DISTANCE = 32;

    uint _hash = seed;
    uint _bytes;

    public static MurMurHash3 Create(uint seed) => new(seed);

    public void AddString(string? text)
    {
        if (text == null)
            return;
        _bytes += 2 * (uint)text.Length;
        var i = 0;
        for (; i + 1 < text.Length; i += 2)
            _hash = HashBatch(_hash, ToLower(text[i]) | (uint)ToLower(text[i + 1]) << 16);

        // If the length is odd, the last letter is a block of its own.
        if (i < text.Length)
            _hash = HashBatch(_hash, ToLower(text[i]));
    }

    public readonly uint GetHash()
    {
        var hash = _hash ^ _bytes;
        hash = (hash ^ hash >> 16) * 0x85EBCA6B;
        hash = (hash ^ hash >> 13) * 0xC2B2AE35;
        return hash ^ hash >> 16;
    }

    public static uint HashBatch(uint hash, uint block) =>
        BitOperations.RotateLeft(hash ^ BitOperations.RotateLeft(block * 0xCC9E2D51, 15) * 0x1B873593, 13) * 5
        + 0xE6546B64;

    public static char ToLower(char unit) =>
        unit is >= 'A' and <= 'Z' ? (char)(unit + UPPER_TO_LOWER_CASE_DISTANCE) : unit;
}
