using System.Collections;

namespace Kestro.Records;

/// <summary>View of a record with a fixed size in a buffer. Copying the view doesn't copy the data. Two views are equal
/// if their bytes are.</summary>
public interface IRecord<TSelf> : IEquatable<TSelf>
    where TSelf : struct, IRecord<TSelf>
{
    static abstract int SizeOf();
    static abstract TSelf At(int position, ByteBuffer buffer);
}

/// <summary>Consecutive records in a buffer. The list always contains all slots, including unused ones.</summary>
public readonly struct RecordList<T>(int position, ByteBuffer buffer, int count) : IReadOnlyList<T>
    where T : struct, IRecord<T>
{
    public int Count => count;

    public T this[int index] => T.At(position + Slots.Checked(index, count) * T.SizeOf(), buffer);

    /// <summary>Returns the first matching slot.</summary>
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
