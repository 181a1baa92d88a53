/*
 * Long input passes through four lanes in 16-byte blocks; the words and bytes left over are then
 * mixed in one by one, and a final scramble spreads their bits. Nothing is stored between calls.
 */
using System.Numerics;
using System.Text;

namespace Engine.Animation;

/// <summary>Turns names into ids, for animator parameters, states and baked data. The id is the 32-bit xxHash of the
/// UTF-8 bytes with seed 0. An empty name has the id 0.</summary>
public static class AnimatorHash
{
    const uint P1 = 2654435761,
        P2 = 2246822519,
        P3 = 3266489917,
        P4 = 668265263,
        P5 = 374761393;

    public static uint Of(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return 0;
        var data = Encoding.UTF8.GetBytes(name).AsSpan();
        // Taken before the loops shorten the span, because the hash needs the full byte count.
        uint length = (uint)data.Length,
            hash;
        if (data.Length >= 16)
        {
            // P1 + P2 exceeds 32 bits and wraps to 606290984; without unchecked, such constants
            // don't compile.
            uint a = unchecked(P1 + P2),
                b = P2,
                c = 0,
                d = unchecked(0 - P1);
            for (; data.Length >= 16; data = data[16..])
            {
                a = Round(a, Word(data));
                b = Round(b, Word(data[4..]));
                c = Round(c, Word(data[8..]));
                d = Round(d, Word(data[12..]));
            }
            hash =
                BitOperations.RotateLeft(a, 1)
                + BitOperations.RotateLeft(b, 7)
                + BitOperations.RotateLeft(c, 12)
                + BitOperations.RotateLeft(d, 18);
        }
        else
            hash = P5;
        hash += length;
        // At most 15 bytes remain: a 23-byte name leaves 7, one word and three single bytes.
        for (; data.Length >= 4; data = data[4..])
            hash = BitOperations.RotateLeft(hash + Word(data) * P3, 17) * P4;
        foreach (var value in data)
            hash = BitOperations.RotateLeft(hash + value * P5, 11) * P1;
        hash = (hash ^ hash >> 15) * P2;
        hash = (hash ^ hash >> 13) * P3;
        return hash ^ hash >> 16;
    }

    static uint Round(uint lane, uint input) => BitOperations.RotateLeft(lane + input * P2, 13) * P1;

    /// <summary>
    /// Reads the first four bytes in the machine's byte order and throws on fewer, so callers check
    /// the length.
    /// </summary>
    static uint Word(ReadOnlySpan<byte> data) => BitConverter.ToUInt32(data);
}
