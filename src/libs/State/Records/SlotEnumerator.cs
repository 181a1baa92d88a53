using System.Collections;

namespace Kestro.Records;

/// <summary>Enumerates a list view without allocating memory.</summary>
public struct SlotEnumerator<TList, T>(TList list) : IEnumerator<T>
    where TList : struct, IReadOnlyList<T>
{
    int _index = -1;

    public T Current => list[_index];

    object? IEnumerator.Current => Current;

    public bool MoveNext() => ++_index < list.Count;

    public void Reset() => _index = -1;

    public readonly void Dispose() { }
}

static class Slots
{
    /// <summary>Returns the index if it is valid, otherwise throws. An invalid index would access a neighbouring
    /// field.</summary>
    public static int Checked(int index, int count) => (uint)index < (uint)count ? index : throw Outside(index, count);

    static ArgumentOutOfRangeException Outside(int index, int count) =>
        new(nameof(index), $"Index was {index} but count is {count}");
}
