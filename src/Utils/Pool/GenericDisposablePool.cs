/*
 * Keeps a queue of idle objects for each concrete type; Get reuses the oldest or creates one, and
 * PoolableDisposable.Dispose hands it back through Return after disposing its content.
 */
using Engine.Hosting;

namespace Pexa.Utils.Pool;

/// <summary>Pool of reusable disposables. An object returns to the pool when it is disposed. Use the pool on one thread
/// only.</summary>
public static class GenericDisposablePool
{
    public const int POOL_SIZE_WARNING = 300;

    static readonly Dictionary<Type, Queue<PoolableDisposable>> PoolRepository = [];

    public static T Get<T>()
        where T : PoolableDisposable, new()
    {
        var holder = GetPool(typeof(T)).TryDequeue(out var idle) ? (T)idle : new T();
        holder.OnGet();
        return holder;
    }

    public static void ClearAll()
    {
        // Drops idle objects only; those in use still return later.
        foreach (var pool in PoolRepository.Values)
            pool.Clear();
    }

    internal static void Return(PoolableDisposable obj)
    {
        // The runtime type is the key, so the cast in Get holds.
        var pool = GetPool(obj.GetType());
        obj.OnReturn();
        pool.Enqueue(obj);
        // Counts idle objects of one type; the 301st logs an error but is still kept.
        if (pool.Count > POOL_SIZE_WARNING)
            Log.Error($"Exceed pool limit: {pool.Count}/{POOL_SIZE_WARNING}. Check if it is intentional.");
    }

    static Queue<PoolableDisposable> GetPool(Type type)
    {
        if (!PoolRepository.TryGetValue(type, out var pool))
            PoolRepository[type] = pool = new Queue<PoolableDisposable>();
        return pool;
    }
}
