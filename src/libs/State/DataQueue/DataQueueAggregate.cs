using System.Reactive.Disposables;
using Engine.Reactive;

namespace Kestro.DataQueue;

using Engine;

public interface IDataQueueAggregate<out T> : ICurrentDataProvider<T>
    where T : class
{
    /// <summary>Index of the provider whose item is shown; lower ones have priority.</summary>
    int ActivePriority { get; }
}

/// <summary>Combines several providers into one current item: that of the first provider that has one.</summary>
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

    /// <summary>Updates the current item. It reads the provider again, because an earlier listener may have changed it
    /// since the notification.</summary>
    void OnItemChanged(int priority)
    {
        var data = _providers[priority].CurrentItem.Value;
        if (_currentItem.Value != null && ActivePriority < priority)
            return;
        if (_currentItem.Value != null && data == null)
            (priority, data) = _providers
                .Select(provider => provider.CurrentItem.Value)
                .Index()
                .FirstOrDefault(entry => entry.Item != null);
        ActivePriority = priority;
        _currentItem.Value = data;
    }

    public void Dispose()
    {
        _currentItem.Dispose();
        _disposable.Dispose();
    }
}
