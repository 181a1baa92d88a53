/*
 * Wraps a plain dictionary and turns each change to it into events. A change is made in the inner
 * dictionary first, then raised as added, removed, replaced or cleared, and last written to the
 * count property, which passes it on only if the number differs. Observers run inside the changing
 * call, so they already see the new content.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Reactive;

namespace Engine.Reactive;

public interface IReadOnlyReactiveDictionary<TKey, T> : IReadOnlyDictionary<TKey, T>
    where TKey : notnull
{
    IObservable<KeyValuePair<TKey, T>> Added { get; }
    IObservable<KeyValuePair<TKey, T>> Removed { get; }

    /// <summary>Raised when a key got another value, even an equal one.</summary>
    IObservable<ItemChange<TKey, T>> Replaced { get; }

    /// <summary>Raised when all items were removed at once. <see cref="Removed"/> is not raised then.</summary>
    IObservable<Unit> Cleared { get; }

    /// <summary>The number of items. Observers get the current number and each change.</summary>
    IObservable<int> Counts { get; }
}

/// <summary>A dictionary that reports each change right after it happened.</summary>
public sealed class ReactiveDictionary<TKey, T> : IReadOnlyReactiveDictionary<TKey, T>
    where TKey : notnull
{
    readonly Dictionary<TKey, T> items = [];
    readonly ReactiveEvent<KeyValuePair<TKey, T>> added = new(),
        removed = new();
    readonly ReactiveEvent<ItemChange<TKey, T>> replaced = new();
    readonly ReactiveEvent<Unit> cleared = new();
    readonly ReactiveProperty<int> counts = new();

    public IObservable<KeyValuePair<TKey, T>> Added => added;
    public IObservable<KeyValuePair<TKey, T>> Removed => removed;
    public IObservable<ItemChange<TKey, T>> Replaced => replaced;
    public IObservable<Unit> Cleared => cleared;
    public IObservable<int> Counts => counts;

    public int Count => items.Count;
    public IEnumerable<TKey> Keys => items.Keys;
    public IEnumerable<T> Values => items.Values;

    public T this[TKey key]
    {
        get => items[key];
        // A missing key goes through Add, so it is reported as added and moves the count. An
        // existing key raises only Replaced, with the old value read before it is overwritten.
        set
        {
            if (!items.TryGetValue(key, out var old))
            {
                Add(key, value);
                return;
            }
            items[key] = value;
            replaced.Raise(new ItemChange<TKey, T>(key, old, value));
        }
    }

    public void Add(TKey key, T item)
    {
        // Throws on a key that is already present, before anything is raised.
        items.Add(key, item);
        added.Raise(new KeyValuePair<TKey, T>(key, item));
        // Reads Count afresh, as observers of Added may have changed the dictionary. If one adds a
        // fourth item while the third is reported, the inner call sets 4, and this line sets 4
        // again, which raises nothing.
        counts.Value = Count;
    }

    public bool Remove(TKey key)
    {
        if (!items.Remove(key, out var item))
            return false;
        removed.Raise(new KeyValuePair<TKey, T>(key, item));
        counts.Value = Count;
        return true;
    }

    public void Clear()
    {
        // Clearing an empty dictionary raises nothing.
        if (Count == 0)
            return;
        items.Clear();
        cleared.Raise(Unit.Default);
        counts.Value = Count;
    }

    public bool ContainsKey(TKey key) => items.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out T value) => items.TryGetValue(key, out value);

    public IEnumerator<KeyValuePair<TKey, T>> GetEnumerator() => items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
