using System.Reactive.Disposables;
using Engine.Reactive;

namespace Kestro.DataQueue;

using Engine;

public interface IDataQueueAggregate<out T> : ICurrentDataProvider<T>
    where T : class
{
    /// <summary>The place of the provider whose item is shown.</summary>
    int ActivePriority { get; }
}

/// <summary>One current item for several providers: that of the first which has any.</summary>
public sealed class DataQueueAggregate<T> : IDataQueueAggregate<T>, IDisposable
    where T : class
{
    readonly ReactiveProperty<T?> _currentItem = new();
    readonly IReadOnlyList<ICurrentDataProvider<T>> _providers;
    readonly CompositeDisposable _disposable = [];

    public DataQueueAggregate(IReadOnlyList<ICurrentDataProvider<T>> providers)
    {
        _providers = providers ?? throw new ArgumentNullException(nameof(providers));
        foreach (var (priority, provider) in providers.Index())
            _disposable.Add(provider.CurrentItem.Subscribe(_ => OnItemChanged(priority)));
    }

    public int ActivePriority { get; private set; }
    public IReadOnlyReactiveProperty<T?> CurrentItem => _currentItem;

    /// <summary>Asks the provider itself: what it told may be out of date, when an earlier listener has changed it
    /// since.</summary>
    void OnItemChanged(int priority)
    {
        var data = _providers[priority].CurrentItem.Value;
        if (_currentItem.Value != null && ActivePriority < priority)
            return;
        if (_currentItem.Value != null && data == null)
            (priority, data) = _providers
                .Select(provider => provider.CurrentItem.Value)
                .Index()
                .FirstOrDefault(one => one.Item != null);
        ActivePriority = priority;
        _currentItem.Value = data;
    }

    public void Dispose()
    {
        _currentItem.Dispose();
        _disposable.Dispose();
    }
}
