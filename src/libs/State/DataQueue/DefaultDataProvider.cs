using Engine.Reactive;

namespace Kestro.DataQueue;

/// <summary>The queues of one context, in their order. A lower id goes first.</summary>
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

    /// <summary>From the first queue that holds it.</summary>
    void Dequeue(TData data);
}

/// <summary>Ranks the queues of all holders. The queues stay theirs.</summary>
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

/// <summary>Withdraws an item and disposes it, once.</summary>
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
        if (Interlocked.Exchange(ref _dequeue, null) is not { } withdraw)
            return;
        withdraw(_data);
        (_data as IDisposable)?.Dispose();
    }
}
