using Engine.Hosting;

namespace Kestro.Utils;

/// <summary>Pool of reusable objects; the object that was returned first is reused first. An empty pool creates a new
/// object and logs an error, because its capacity should have been sufficient.</summary>
public sealed class Pool<T>
    where T : class
{
    readonly Queue<T> _availableList;
    readonly Func<T> _create;
    readonly Action<T> _clear;

    public Pool(int initialCapacity, Func<T> create, Action<T> clear)
    {
        _create = create;
        _clear = clear;
        _availableList = new(initialCapacity);
        for (var i = 0; i < initialCapacity; i++)
            _availableList.Enqueue(create());
    }

    public T Get()
    {
        if (_availableList.TryDequeue(out var free))
            return free;
        var created = _create();
        Log.Error($"Calling create in Get for Type {typeof(T).FullName}");
        return created;
    }

    public void Release(T? t)
    {
        if (t == null)
        {
            Log.Error("Release value can't be null, please pass the same object you got from Get()");
            return;
        }
        _clear(t);
        _availableList.Enqueue(t);
    }
}
