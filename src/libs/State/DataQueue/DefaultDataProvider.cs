using Engine.Reactive;

namespace Kestro.DataQueue;

/// <summary>Queues of one context, in order of priority. Contexts with a lower id have priority.</summary>
public interface IDataQueuesHolder<T>
    where T : class
{
    int ID { get; }
    IEnumerable<IDataQueue<T>> Queues { get; }
}

public sealed record DataQueuesHolder<T>(int ID, IEnumerable<IDataQueue<T>> Queues) : IDataQueuesHolder<T>
    where T : class;

public interface IDefaultDataProvider<TData> : IDataQueueAggregate<TData>
    where TData : class
{
    IDataQueue<TData> CurrentQueue { get; }

    /// <summary>Removes an item from the first queue that contains it.</summary>
    void Dequeue(TData data);
}

/// <summary>Combines the queues of all holders by priority. It doesn't own the queues.</summary>
public class DefaultDataProvider<TData> : IDefaultDataProvider<TData>, IDisposable
    where TData : class
{
    readonly DataQueueAggregate<TData> _dataQueueAggregate;

    public DefaultDataProvider(IEnumerable<IDataQueuesHolder<TData>> queuesHolder)
    {
        Queues = [.. queuesHolder.OrderBy(holder => holder.ID).SelectMany(holder => holder.Queues)];
        _dataQueueAggregate = new DataQueueAggregate<TData>(Queues);
    }

    protected IReadOnlyList<IDataQueue<TData>> Queues { get; }
    public IDataQueue<TData> CurrentQueue => Queues[ActivePriority];
    public int ActivePriority => _dataQueueAggregate.ActivePriority;
    public IReadOnlyReactiveProperty<TData?> CurrentItem => _dataQueueAggregate.CurrentItem;

    public virtual void Dequeue(TData data) => Queues.FirstOrDefault(queue => queue.Contains(data))?.Dequeue(data);

    public virtual void Dispose() => _dataQueueAggregate.Dispose();
}

/// <summary>Removes an item from its queue and disposes it, once.</summary>
public class DataQueueDisposableGeneric<T> : IDisposable
    where T : class
{
    readonly T _data;
    Action<T>? _dequeue;

    public DataQueueDisposableGeneric(IDataQueue<T> queue, T data)
        : this(queue.Dequeue, data) { }

    protected DataQueueDisposableGeneric(Action<T> dequeue, T data)
    {
        _dequeue = dequeue;
        _data = data;
    }

    public void Dispose()
    {
        if (Interlocked.Exchange(ref _dequeue, null) is not { } dequeue)
            return;
        dequeue(_data);
        (_data as IDisposable)?.Dispose();
    }
}
