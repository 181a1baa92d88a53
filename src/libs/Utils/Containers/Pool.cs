using Engine.Hosting;

namespace Kestro.Utils;

/// <summary>Things that are used again and again: who has been back longest goes out first. An empty pool makes more,
/// and says so, since it was meant to be large enough.</summary>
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
        var made = _create();
        Log.Error($"Calling create in Get for Type {typeof(T).FullName}");
        return made;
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
