using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace JSBridge;

/// <summary>The properties of an object. This class stores its values itself, while the dictionaries of an engine are
/// views of script objects. The owner disposes a dictionary once.</summary>
public class JsDictionary : IEnumerable<KeyValuePair<string, JsValue>>, IDisposable
{
    protected Dictionary<string, JsValue> Data { get; } = [];

    public virtual int Count => Data.Count;

    public virtual JsValue this[string key] => Data[key];

    public virtual bool TryGetValue(string key, [NotNullWhen(true)] out JsValue? value) =>
        Data.TryGetValue(key, out value);

    public virtual void Add(string key, JsValue value) => Data.Add(key, value);

    public virtual bool ContainsKey(string key) => Data.ContainsKey(key);

    public virtual IEnumerator<KeyValuePair<string, JsValue>> GetEnumerator() => Data.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public virtual void Dispose() { }
}

/// <summary>A view of an object in an engine. It lists whole numbers in ascending order first, then the other
/// properties in the order in which they were set. Code that reads a value must dispose it. Values that were added to
/// the view are an exception: they are disposed with the view and are not added to the script's object.</summary>
sealed class PooledJsDictionary(ValuePools pools) : JsDictionary
{
    readonly List<string> _keys = [];
    JsValue? _value;

    /// <summary>Number of properties of the script's object, without the added values.</summary>
    public override int Count => _keys.Count;

    JsValue Value => _value ?? throw new ObjectDisposedException(nameof(JsDictionary));

    public override JsValue this[string key] => Data.GetValueOrDefault(key) ?? Value.Get(key);

    public override bool ContainsKey(string key) => Value.HasProperty(key) || Data.ContainsKey(key);

    public override bool TryGetValue(string key, [NotNullWhen(true)] out JsValue? value)
    {
        value = ContainsKey(key) ? this[key] : null;
        return value != null;
    }

    public override IEnumerator<KeyValuePair<string, JsValue>> GetEnumerator()
    {
        foreach (var entry in Data)
            yield return entry;
        foreach (var key in _keys)
            yield return new(key, Value.Get(key));
    }

    public override void Dispose()
    {
        if (_value != null)
            pools.Dictionaries.Release(this);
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
        foreach (var added in Data.Values)
            added.Dispose();
        Data.Clear();
        _keys.Clear();
        _value?.Dispose();
        _value = null;
    }
}
