using System.Collections;
using Engine.Hosting;
using Engine.Reactive;

namespace Kestro.DataQueue;

public interface ICurrentDataProvider<out T>
    where T : class
{
    /// <summary>Current item; null if there is nothing to show.</summary>
    IReadOnlyReactiveProperty<T?> CurrentItem { get; }
}

public interface IDataQueue<T> : ICurrentDataProvider<T>, IEnumerable<T>
    where T : class
{
    string Name { get; }
    IObservable<T> Dequeued { get; }
    void Enqueue(T data);

    /// <summary>Removes an item at any position; does nothing if it isn't in the queue.</summary>
    void Dequeue(T data);
    bool Contains(T data);
    bool Any();
    void Clear();
}

public interface IDataHolder<T>
{
    T Data { get; set; }
}

/// <summary>Queue of items that are shown one at a time, in the order in which they were added. Observers may change
/// the queue while they are notified.</summary>
public sealed class DataQueue<T>(string queueName) : IDataQueue<T>, IDisposable
    where T : class
{
    readonly ReactiveProperty<T?> _currentItem = new();
    readonly LinkedList<T> _queue = [];
    readonly ReactiveEvent<T> _dequeued = new();

    public string Name => queueName;
    public IReadOnlyReactiveProperty<T?> CurrentItem => _currentItem;
    public IObservable<T> Dequeued => _dequeued;

    public void Enqueue(T data)
    {
        if (Contains(data))
            throw new InvalidOperationException("Can't enqueue the same instance twice");
        Log.Info($"{this} Enqueue {data}");
        _queue.AddLast(data);
        _currentItem.Value = _queue.First!.Value;
    }

    public void Dequeue(T data)
    {
        if (!_queue.Remove(data))
            return;
        _currentItem.Value = _queue.First?.Value;
        Log.Info($"{this} Dequeue {data}");
        _dequeued.Raise(data);
    }

    public bool Contains(T data) => _queue.Contains(data);

    public bool Any() => _queue.Count > 0;

    public void Clear()
    {
        foreach (var data in _queue.ToArray())
            Dequeue(data);
    }

    public IEnumerator<T> GetEnumerator() => _queue.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose() => _currentItem.Dispose();

    public override string ToString() => $"[DataQueue] Name: {Name}";
}
