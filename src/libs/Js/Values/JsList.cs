using System.Collections;

namespace JSBridge;

/// <summary>The elements of an array. Each one that is taken out belongs to the taker. Disposed once, by its owner.</summary>
public sealed class JsList : IEnumerable<JsValue>, IDisposable
{
    readonly ValuePools _pools;
    JsValue? _value;
    int? _count;

    internal JsList(ValuePools pools) => _pools = pools;

    public int Count => _count ??= Value.GetArrayLength();

    JsValue Value => _value ?? throw new ObjectDisposedException(nameof(JsList));

    public JsValue this[int index] => Value.GetArrayElement(index);

    public IEnumerator<JsValue> GetEnumerator()
    {
        for (var i = 0; i < Count; i++)
            yield return this[i];
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose()
    {
        if (_value != null)
            _pools.Lists.Release(this);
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
