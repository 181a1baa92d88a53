using Pexa.Meta.Infrastructure;

namespace Pexa.Meta.Installers;

/// <summary>Gives a row of a set of factories a pool of its own.</summary>
public static class PoolHelper
{
    /// <summary>The products are the <typeparamref name="T"/> on copies of a view template.</summary>
    public static FactoryBinding FromPool<T>(
        this FactoryBinding row,
        Container container,
        int size,
        string templatePath,
        bool eager = true
    )
        where T : class
    {
        var id = new object();
        var pool = container.Pool<PoolableObject>(size, id).AddedToView(templatePath, ShelfOf(container));
        if (eager)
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

    /// <summary>The products are wrapped assets, such as copies of a material.</summary>
    /// <param name="onSpawn">Gets the asset each time that it is handed out.</param>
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

    static SceneObject ShelfOf(Container container)
    {
        if (container.TryGet<Shelf>() is { } known && known.Owner == container)
            return known.Object;
        var shelf = new Shelf(container, container.Get<SceneStage>().Create("pool"));
        container.Given(shelf).And<IDisposable>();
        return shelf.Object;
    }

    /// <summary>Where the idle views of a container wait. It stands beside the scene, which isn't on the stage yet when
    /// its pools fill.</summary>
    sealed record Shelf(Container Owner, SceneObject Object) : IDisposable
    {
        public void Dispose() => Object.Destroy();
    }
}
