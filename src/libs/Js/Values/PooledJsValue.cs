using System.Runtime.CompilerServices;
using Kestro.Utils;

namespace JSBridge;

/// <summary>Pools of the unused values and views of one engine. They avoid creating an object for each element of a
/// large result.</summary>
sealed class ValuePools
{
    public ValuePools(int lists, int dictionaries, int values, Func<ValuePools, PooledJsValue> createValue)
    {
        Lists = new(lists, () => new PooledJsList(this), list => list.Clear());
        Dictionaries = new(dictionaries, () => new PooledJsDictionary(this), dictionary => dictionary.Clear());
        Values = new(values, () => createValue(this), value => value.Clear());
    }

    public Pool<PooledJsList> Lists { get; }
    public Pool<PooledJsDictionary> Dictionaries { get; }
    public Pool<PooledJsValue> Values { get; }

    public JsValue Wrap(ulong handle) => Values.Get().Bind(handle);
}

/// <summary>A value that refers to a handle of a bridge while it is in use, and is kept in a pool otherwise.</summary>
abstract class PooledJsValue : JsValue
{
    ulong _handle;

    protected PooledJsValue(ValuePools pools)
    {
        Pools = pools;
        IsInPool = true;
    }

    protected ValuePools Pools { get; }
    protected ulong Handle
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => IsInPool ? throw new InvalidOperationException("Value in pool") : _handle;
    }

    public JsValue Bind(ulong handle)
    {
        _handle = handle;
        IsInPool = false;
        return this;
    }

    public void Clear()
    {
        Release();
        IsInPool = true;
    }

    public sealed override JsList AsArray() => IsArray ? Pools.Lists.Get().View(this) : throw NotAnArray();

    public sealed override JsDictionary AsDictionary() =>
        IsObject ? Pools.Dictionaries.Get().View(this) : throw NotAnObject();

    public sealed override void Dispose()
    {
        if (!IsInPool)
            Pools.Values.Release(this);
    }

    /// <summary>Releases the handle of the bridge.</summary>
    protected abstract void Release();
    protected abstract Exception NotAnArray();

    protected virtual Exception NotAnObject() => new JSException("The value is not an object");

    protected T DisposeAndReturn<T>(T result)
    {
        Dispose();
        return result;
    }
}
