using System.Collections.Concurrent;

namespace Carrow;

/// <summary>Queue to which several threads add and from which one thread reads. When it is full it refuses events,
/// except for the end of a connection: a client that misses that would always believe to be connected.</summary>
public sealed class CarrowEventQueue(int maxSize, int maxBytes = CarrowConfig.LargestInput)
{
    readonly ConcurrentQueue<CarrowEvent> _queue = new();
    long _bytes;

    public void Add(CarrowEvent carrowEvent)
    {
        var isFull = _queue.Count >= maxSize || Interlocked.Read(ref _bytes) + carrowEvent.Bytes > maxBytes;
        if (isFull && !carrowEvent.EndsConnection)
            throw new InvalidOperationException("Queue is full");
        Interlocked.Add(ref _bytes, carrowEvent.Bytes);
        _queue.Enqueue(carrowEvent);
    }

    public void Collect(List<CarrowEvent> output)
    {
        for (var count = _queue.Count; count > 0 && _queue.TryDequeue(out var carrowEvent); count--)
        {
            Interlocked.Add(ref _bytes, -carrowEvent.Bytes);
            output.Add(carrowEvent);
        }
    }

    public void Clear() => Collect([]);
}
