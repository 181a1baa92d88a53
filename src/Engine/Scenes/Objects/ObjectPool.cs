namespace Engine.Scenes;

/// <summary>Keeps up to a number of idle things for the next one who needs them; the one put back last goes out first.</summary>
public sealed class ObjectPool<T>(Func<T> create, Action<T> take, Action<T> release, Action<T> discard, int maxIdle)
    : IDisposable
{
    readonly Stack<T> idle = new(Math.Min(maxIdle, 64));
    bool disposed;

    public int IdleCount => idle.Count;

    public bool IsIdle(T thing) => idle.Contains(thing);

    /// <summary>Creates things until so many are idle.</summary>
    public void Fill(int count)
    {
        while (idle.Count < Math.Min(count, maxIdle))
            Return(create());
    }

    public T Take()
    {
        if (!idle.TryPop(out var thing))
            thing = create();
        take(thing);
        return thing;
    }

    public void Return(T thing)
    {
        release(thing);
        if (!disposed && idle.Count < maxIdle)
            idle.Push(thing);
        else
            discard(thing);
    }

    /// <summary>Discards what is idle now, and the rest as it comes back.</summary>
    public void Dispose()
    {
        disposed = true;
        while (idle.TryPop(out var thing))
            discard(thing);
    }
}
