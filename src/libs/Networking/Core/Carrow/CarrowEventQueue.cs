using System.Collections.Concurrent;

namespace Carrow;

/// <summary>Many threads add, one takes out. It refuses what is too much, except the end of a connection: who missed that would
/// believe for ever that it is up.</summary>
public sealed class CarrowEventQueue(int maxSize)
{
    readonly ConcurrentQueue<CarrowEvent> _queue = new();

    public void Add(CarrowEvent one)
    {
        if (!one.EndsConnection && _queue.Count >= maxSize)
            throw new InvalidOperationException("Queue is full");
        _queue.Enqueue(one);
    }

    public void Collect(List<CarrowEvent> output)
    {
        for (var count = _queue.Count; count > 0 && _queue.TryDequeue(out var one); count--)
            output.Add(one);
    }

    public void Clear() => _queue.Clear();
}
