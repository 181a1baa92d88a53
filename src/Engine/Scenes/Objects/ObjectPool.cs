namespace Engine.Scenes;

/// <summary>Keeps a number of unused items, to be used again. The one returned last is taken first.</summary>
public sealed class ObjectPool<T>(Func<T> create, Action<T> take, Action<T> release, Action<T> discard, int maxIdle)
    : IDisposable
{
    readonly Stack<T> idle = new(Math.Min(maxIdle, 64));
    bool disposed;

    public int IdleCount => idle.Count;

    public bool IsIdle(T item) => idle.Contains(item);

    /// <summary>Creates items until <paramref name="count"/> are unused.</summary>
    public void Fill(int count)
    {
        while (idle.Count < Math.Min(count, maxIdle))
            Return(create());
    }

    public T Take()
    {
        if (!idle.TryPop(out var item))
            item = create();
        take(item);
        return item;
    }

    public void Return(T item)
    {
        release(item);
        if (!disposed && idle.Count < maxIdle)
            idle.Push(item);
        else
            discard(item);
    }

    /// <summary>Discards all unused items now, and the others when they are returned.</summary>
    public void Dispose()
    {
        disposed = true;
        while (idle.TryPop(out var item))
            discard(item);
    }
}
