using System.Collections.ObjectModel;
using System.Reactive;

namespace Engine.Reactive;

public readonly record struct ItemAt<T>(int Index, T Item);

public readonly record struct ItemChange<TKey, T>(TKey Key, T Old, T New);

public interface IReadOnlyReactiveCollection<T> : IReadOnlyList<T>
{
    IObservable<ItemAt<T>> Added { get; }
    IObservable<ItemAt<T>> Removed { get; }
    IObservable<ItemChange<int, T>> Replaced { get; }

    /// <summary>Raised when all items were removed at once. <see cref="Removed"/> is not raised then.</summary>
    IObservable<Unit> Cleared { get; }

    /// <summary>The number of items. Observers get the current number and each change.</summary>
    IObservable<int> Counts { get; }

    /// <summary>The new number of items, just before an item is added or removed. The list is still unchanged
    /// then.</summary>
    IObservable<int> ComingCounts { get; }
}

/// <summary>A list that reports each change right after it happened.</summary>
public sealed class ReactiveCollection<T> : Collection<T>, IReadOnlyReactiveCollection<T>
{
    readonly ReactiveEvent<ItemAt<T>> added = new(),
        removed = new();
    readonly ReactiveEvent<ItemChange<int, T>> replaced = new();
    readonly ReactiveEvent<Unit> cleared = new();
    readonly ReactiveProperty<int> counts = new();
    readonly ReactiveEvent<int> coming = new();

    public ReactiveCollection(params IEnumerable<T> items)
    {
        foreach (var item in items)
            Add(item);
    }

    public IObservable<ItemAt<T>> Added => added;
    public IObservable<ItemAt<T>> Removed => removed;
    public IObservable<ItemChange<int, T>> Replaced => replaced;
    public IObservable<Unit> Cleared => cleared;
    public IObservable<int> Counts => counts;
    public IObservable<int> ComingCounts => coming;

    protected override void InsertItem(int index, T item)
    {
        coming.Raise(Count + 1);
        base.InsertItem(index, item);
        added.Raise(new ItemAt<T>(index, item));
        counts.Value = Count;
    }

    protected override void RemoveItem(int index)
    {
        var item = this[index];
        coming.Raise(Count - 1);
        base.RemoveItem(index);
        removed.Raise(new ItemAt<T>(index, item));
        counts.Value = Count;
    }

    protected override void SetItem(int index, T item)
    {
        var old = this[index];
        base.SetItem(index, item);
        replaced.Raise(new ItemChange<int, T>(index, old, item));
    }

    protected override void ClearItems()
    {
        if (Count == 0)
            return;
        coming.Raise(0);
        base.ClearItems();
        cleared.Raise(Unit.Default);
        counts.Value = Count;
    }
}
