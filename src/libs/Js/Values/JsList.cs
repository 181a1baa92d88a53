using System.Collections;

namespace JSBridge;

/// <summary>The elements of an array. This class stores its values itself, while the lists of an engine are views of
/// script arrays, and code that reads an element must dispose it. The owner disposes a list once.</summary>
public class JsList : IEnumerable<JsValue>, IDisposable
{
    readonly List<JsValue> _data = [];

    public virtual int Count => _data.Count;

    public virtual JsValue this[int index] => _data[index];

    public virtual void Add(JsValue value) => _data.Add(value);

    public virtual IEnumerator<JsValue> GetEnumerator() => _data.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public virtual void Dispose() { }
}

/// <summary>A view of an array in an engine.</summary>
sealed class PooledJsList(ValuePools pools) : JsList
{
    JsValue? _value;
    int? _count;

    public override int Count => _count ??= Value.GetArrayLength();

    JsValue Value => _value ?? throw new ObjectDisposedException(nameof(JsList));

    public override JsValue this[int index] => Value.GetArrayElement(index);

    public override void Add(JsValue value) =>
        throw new NotSupportedException("An array of the scripts can only be read.");

    public override IEnumerator<JsValue> GetEnumerator()
    {
        for (var i = 0; i < Count; i++)
            yield return this[i];
    }

    public override void Dispose()
    {
        if (_value != null)
            pools.Lists.Release(this);
    }

    internal JsList View(JsValue array)
    {
        _value = array;
        return this;
    }

    internal void Clear()
    {
        _value?.Dispose();
        _value = null;
        _count = null;
    }
}
