namespace Pexa.Meta.Infrastructure;

/// <summary>A loaded asset that belongs to a pool, such as a copy of a material.</summary>
public sealed class PoolableAsset(object asset) : IPooled<PoolableAsset>, IResourceReleaseStrategy
{
    MemoryPool<PoolableAsset>? _pool;

    public void OnSpawned(MemoryPool<PoolableAsset> pool) => _pool = pool;

    public void OnDespawned() => _pool = null;

    public void Release() => _pool?.Despawn(this);

    public T? GetAsset<T>()
        where T : class
    {
        if (asset is not T)
            Log.Error($"Poolable asset cast error. Cant cast to {typeof(T).Name}");
        return asset as T;
    }
}
