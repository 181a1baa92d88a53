using System.Collections.Concurrent;

namespace Carrow;

/// <summary>Many threads add, one takes out. It refuses what is too much, except the end of a connection: who missed
/// that would believe for ever that it is up.</summary>
public sealed class CarrowEventQueue(int maxSize, int maxBytes = CarrowConfig.LargestInput)
{
    readonly ConcurrentQueue<CarrowEvent> _queue = new();
    long _bytes;

    public void Add(CarrowEvent one)
    {
        var isFull = _queue.Count >= maxSize || Interlocked.Read(ref _bytes) + one.Bytes > maxBytes;
        if (isFull && !one.EndsConnection)
            throw new InvalidOperationException("Queue is full");
        Interlocked.Add(ref _bytes, one.Bytes);
        _queue.Enqueue(one);
    }

    public void Collect(List<CarrowEvent> output)
    {
        for (var count = _queue.Count; count > 0 && _queue.TryDequeue(out var one); count--)
        {
            Interlocked.Add(ref _bytes, -one.Bytes);
            output.Add(one);
        }
    }

    public void Clear() => Collect([]);
}
