using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Pexa.Common.Types;

/// <summary>A dictionary that is walked in the order in which its keys came. A new value leaves a key in its place.</summary>
public sealed class OrderedDictionary<TKey, TValue> : IEnumerable<KeyValuePair<TKey, TValue>> where TKey : notnull
{
    readonly Dictionary<TKey, TValue> _dict = [];
    readonly List<TKey> _order = [];

    public int Count => _dict.Count;

    /// <summary>Views of the dictionary: they show what it holds when they are walked.</summary>
    public IReadOnlyList<TKey> Keys => _order;

    /// <inheritdoc cref="Keys"/>
    public IEnumerable<TValue> Values => _order.Select(key => _dict[key]);

    public TKey? FirstKey => _order.FirstOrDefault();
    public TKey? LastKey => _order.LastOrDefault();

    public TValue this[TKey key]
    {
        get => _dict[key];
        set
        {
            if (!_dict.ContainsKey(key)) _order.Add(key);
            _dict[key] = value;
        }
    }

    public void Add(TKey key, TValue value)
    {
        if (!_dict.TryAdd(key, value)) throw new ArgumentException($"Key already exists: {key}");
        _order.Add(key);
    }

    public bool Remove(TKey key)
    {
        if (!_dict.Remove(key)) return false;
        _order.Remove(key);
        return true;
    }

    public void Clear()
    {
        _dict.Clear();
        _order.Clear();
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => _dict.TryGetValue(key, out value);
    public bool ContainsKey(TKey key) => _dict.ContainsKey(key);

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator()
    {
        foreach (var key in _order) yield return new KeyValuePair<TKey, TValue>(key, _dict[key]);
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
