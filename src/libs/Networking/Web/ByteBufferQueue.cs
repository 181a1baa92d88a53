using System.Collections;

namespace Kestro.WebRequest;

/// <summary>Chunks of bytes in one array that is used as a ring: what goes in comes out in order, maybe in more pieces,
/// and nothing is allocated unless it has to grow. A chunk that was looked at stays as it is until it is taken out,
/// also when the ring grows. Not for several threads at once.</summary>
public sealed class ByteBufferQueue(byte[] buffer, int segmentCapacity) : IEnumerable<ArraySegment<byte>>
{
    byte[] _buffer = buffer;
    readonly Queue<ArraySegment<byte>> _segments = new(segmentCapacity);

    /// <summary>Behind the last byte that came in.</summary>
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
