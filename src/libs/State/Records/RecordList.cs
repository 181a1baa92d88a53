using System.Collections;

namespace Kestro.Records;

/// <summary>A view of a record of fixed size in a buffer. Copying the view copies no bytes; two are equal when their
/// bytes are.</summary>
public interface IRecord<TSelf> : IEquatable<TSelf>
    where TSelf : struct, IRecord<TSelf>
{
    static abstract int SizeOf();
    static abstract TSelf At(int position, ByteBuffer buffer);
}

/// <summary>Records that lie side by side. It always has all its slots, the free ones too.</summary>
public readonly struct RecordList<T>(int position, ByteBuffer buffer, int count) : IReadOnlyList<T>
    where T : struct, IRecord<T>
{
    public int Count => count;

    public T this[int index] => T.At(position + Slots.Checked(index, count) * T.SizeOf(), buffer);

    /// <summary>The first slot that matches.</summary>
    public T? Find(Func<T, bool> matches)
    {
        foreach (var slot in this)
        {
            if (matches(slot))
                return slot;
        }
        return null;
    }

    public SlotEnumerator<RecordList<T>, T> GetEnumerator() => new(this);

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
