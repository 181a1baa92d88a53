using Pexa.Meta.Infrastructure;

namespace Pexa.Meta.Installers;

/// <summary>Creates a pool for each entry of a set of factories.</summary>
public static class PoolHelper
{
    /// <summary>Creates views from a pool. The products are the components of type <typeparamref name="T"/> on copies
    /// of a view template.</summary>
    /// <param name="filler">Fills the pool while the scene is running. Without it, the pool is filled when the scene
    /// starts if it is <paramref name="eager"/>, or else when the first view is needed.</param>
    public static FactoryBinding FromPool<T>(
        this FactoryBinding row,
        Container container,
        int size,
        string templatePath,
        bool eager = true,
        PoolFiller? filler = null
    )
        where T : class
    {
        var id = new object();
        var pool = container
            .Pool<PoolableObject>(filler == null ? size : 0, id)
            .AddedToView(templatePath, IdleViewsOf(container));
        if (filler != null)
            filler.Add(() => container.Get<MemoryPool<PoolableObject>>(id), size);
        else if (eager)
            pool.Eager();
        return row.From(_ =>
        {
            var pooled = container.Get<MemoryPool<PoolableObject>>(id).Spawn();
            var control = pooled.Object.Get<T>();
            if (control == null)
                Log.Error($"Contract '{typeof(T).Name}' not found!", pooled);
            return control;
        });
    }

    /// <summary>Creates assets from a pool, such as copies of a material.</summary>
    /// <param name="onSpawn">Is called with the asset each time that it is taken from the pool.</param>
    public static FactoryBinding FromPool<T>(
        this FactoryBinding row,
        Container container,
        int size,
        Func<PoolableAsset> getter,
        Action<T> onSpawn,
        bool eager = true
    )
        where T : class
    {
        var id = new object();
        var pool = container.Pool<PoolableAsset>(size, id).From(_ => getter());
        if (eager)
            pool.Eager();
        return row.From(_ =>
        {
            var pooled = container.Get<MemoryPool<PoolableAsset>>(id).Spawn();
            onSpawn(pooled.GetAsset<T>()!);
            return pooled;
        });
    }

    static SceneObject IdleViewsOf(Container container)
    {
        if (container.TryGet<IdleViews>() is { } known && known.Owner == container)
            return known.Object;
        var idleViews = new IdleViews(container, container.Get<SceneStage>().Create("pool"));
        container.Given(idleViews).And<IDisposable>();
        return idleViews.Object;
    }

    /// <summary>Holds the views of a container's pools that aren't in use. It is outside of the scene, because the
    /// pools are filled before the scene is on the stage.</summary>
    sealed record IdleViews(Container Owner, SceneObject Object) : IDisposable
    {
        public void Dispose() => Object.Destroy();
    }
}
