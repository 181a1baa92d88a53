using System.Collections;

namespace Kestro.WebRequest;

/// <summary>Queue of bytes in one array that is used as a ring. Bytes come out in order, though a chunk may be split.
/// Memory is only allocated when the ring must grow. A chunk that was returned by <see cref="Peek"/> stays unchanged
/// until it is dequeued. Don't use the queue on several threads at once.</summary>
public sealed class ByteBufferQueue(byte[] buffer, int segmentCapacity) : IEnumerable<ArraySegment<byte>>
{
    byte[] _buffer = buffer;
    readonly Queue<ArraySegment<byte>> _segments = new(segmentCapacity);

    /// <summary>Index after the last byte that was added.</summary>
    int _end;

    public ByteBufferQueue(int initialSize, int segmentCapacity)
        : this(new byte[initialSize], segmentCapacity) { }

    public int Count => _segments.Count;
    public int Capacity => _buffer.Length;

    public ArraySegment<byte> Peek() => _segments.Peek();

    public void Enqueue(ArraySegment<byte> chunk)
    {
        if (chunk.Count == 0)
            throw new ArgumentException("Can't enqueue empty byte array to pool");
        if (Count == 0)
            _end = 0;
        var tail = Count == 0 ? 0 : Peek().Offset;
        var isWrapped = Count > 0 && _end <= tail;
        var atEnd = isWrapped ? tail - _end : Capacity - _end;
        if (chunk.Count > atEnd + (isWrapped ? 0 : tail))
        {
            Grow(Capacity + chunk.Count);
            atEnd = Capacity - _end;
        }
        var first = Math.Min(chunk.Count, atEnd);
        if (first > 0)
            Attach(chunk[..first], _end);
        if (first < chunk.Count)
            Attach(chunk[first..], 0);
    }

    public ArraySegment<byte> Dequeue() =>
        Count > 0 ? _segments.Dequeue() : throw new InvalidOperationException("Can't dequeue from empty buffer queue");

    void Attach(ArraySegment<byte> chunk, int offset)
    {
        chunk.CopyTo(_buffer, offset);
        _segments.Enqueue(new(_buffer, offset, chunk.Count));
        _end = offset + chunk.Count;
    }

    void Grow(int capacity)
    {
        _buffer = new byte[capacity];
        _end = 0;
        for (var count = Count; count > 0; count--)
            Attach(_segments.Dequeue(), _end);
    }

    public IEnumerator<ArraySegment<byte>> GetEnumerator() => _segments.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
