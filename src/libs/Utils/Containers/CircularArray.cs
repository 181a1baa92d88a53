/*
 * Wraps steps to a neighbouring index at both ends of an array, whereas the indexer itself throws
 * outside the range.
 */
namespace Kestro.Utils;

/// <summary>Treats an array as a circle. The array isn't copied.</summary>
public readonly struct CircularArray<T>(T[] fromArr)
{
    public int Length => fromArr.Length;

    public T this[int i]
    {
        get => fromArr[i];
        set => fromArr[i] = value;
    }

    /// <summary>
    /// For length 4, Next(3) is 0. Length 0 is handled first, as the remainder would divide by
    /// zero.
    /// </summary>
    public int Next(int from) => Length == 0 ? 0 : (from + 1) % Length;

    public int Prev(int from) =>
        Length == 0 ? 0
        : from > 0 ? from - 1
        : Length - 1;

    public T NextValue(int from) => this[Next(from)];

    public T PrevValue(int from) => this[Prev(from)];
}
