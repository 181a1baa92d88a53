using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace JSBridge;

/// <summary>The properties of an object: whole numbers first, upwards, then the others as they were set. Each value that is taken out
/// belongs to the taker, except those that were added by hand. Disposed once, by its owner.</summary>
public sealed class JsDictionary : IEnumerable<KeyValuePair<string, JsValue>>, IDisposable
{
    readonly ValuePools? _pools;
    readonly List<string> _keys = [];
    readonly Dictionary<string, JsValue> _added = [];
    JsValue? _value;

    /// <param name="pools">Null for one that is never given back.</param>
    internal JsDictionary(ValuePools? pools) => _pools = pools;

    /// <summary>Without the added ones.</summary>
    public int Count => _keys.Count;

    JsValue Value => _value ?? throw new ObjectDisposedException(nameof(JsDictionary));

    public JsValue this[string key] => _added.GetValueOrDefault(key) ?? Value.Get(key);

    public bool ContainsKey(string key) => Value.HasProperty(key) || _added.ContainsKey(key);

    public bool TryGetValue(string key, [NotNullWhen(true)] out JsValue? value)
    {
        value = ContainsKey(key) ? this[key] : null;
        return value != null;
    }

    /// <summary>The script's object does not change. The value is disposed with this view.</summary>
    public void Add(string key, JsValue value) => _added.Add(key, value);

    public IEnumerator<KeyValuePair<string, JsValue>> GetEnumerator()
    {
        foreach (var entry in _added)
            yield return entry;
        foreach (var key in _keys)
            yield return new(key, Value.Get(key));
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose()
    {
        if (_value != null)
            _pools?.Dictionaries.Release(this);
    }

    internal JsDictionary View(JsValue value)
    {
        _value = value;
        using var names = value.GetPropertyNames();
        for (int i = 0, count = names.GetArrayLength(); i < count; i++)
            _keys.Add(names.GetArrayElement(i).AsString());
        return this;
    }

    internal void Clear()
    {
        foreach (var added in _added.Values)
            added.Dispose();
        _added.Clear();
        _keys.Clear();
        _value?.Dispose();
        _value = null;
    }
}
