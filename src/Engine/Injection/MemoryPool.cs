using Engine.Hosting;
using Engine.Scenes;

namespace Engine.Injection;

/// <summary>Implemented by pooled objects that are told when they are taken from the pool and returned.</summary>
public interface IPooled<T>
    where T : class
{
    void OnSpawned(MemoryPool<T> pool);
    void OnDespawned();
}

/// <summary>Keeps objects to be used again; the one returned last is taken first. When none is left, it makes a new
/// one. A behaviour's scene object is switched off while unused, and moved back to where it was made, because its last
/// parent may be destroyed.</summary>
public sealed class MemoryPool<T> : IDisposable
    where T : class
{
    readonly ObjectPool<T> pool;
    SceneObject? home;

    internal MemoryPool(Func<T> make, int size)
    {
        pool = new ObjectPool<T>(() => RememberHome(make()), OnTaken, OnReturned, Discard, int.MaxValue);
        pool.Fill(size);
    }

    public int IdleCount => pool.IdleCount;

    /// <summary>Makes one more object, for later use.</summary>
    public void AddIdle() => pool.Fill(pool.IdleCount + 1);

    public T Spawn()
    {
        while (true)
            if (pool.Take() is var item and not SceneBehaviour { IsDestroyed: true })
                return item;
    }

    public void Despawn(T item)
    {
        if (pool.IsIdle(item))
            Log.Error($"{item} was given back to its pool twice.");
        else
            pool.Return(item);
    }

    T RememberHome(T item)
    {
        if (item is SceneBehaviour { IsDestroyed: true })
            throw new InvalidOperationException($"A new {typeof(T).Name} for a pool destroyed itself.");
        home = (item as SceneBehaviour)?.Object.Parent;
        return item;
    }

    void OnTaken(T item)
    {
        if (item is SceneBehaviour { IsDestroyed: true })
            return;
        if (item is SceneBehaviour behaviour)
            behaviour.Object.Active = true;
        (item as IPooled<T>)?.OnSpawned(this);
    }

    void OnReturned(T item)
    {
        (item as IPooled<T>)?.OnDespawned();
        if (item is not SceneBehaviour { IsDestroyed: false, Object: var obj })
            return;
        obj.Active = false;
        if (obj.Parent != home && home is not { IsDestroyed: true })
            obj.SetParent(home);
    }

    static void Discard(T item)
    {
        if (item is SceneBehaviour behaviour)
            behaviour.Object.Destroy();
        else
            (item as IDisposable)?.Dispose();
    }

    public void Dispose() => pool.Dispose();
}

/// <summary>Binds a pool. The methods of <see cref="Binding"/> that say how an object is made apply to each object of
/// the pool.</summary>
public sealed class PoolBinding : Binding
{
    readonly Func<Container, PoolBinding, object> make;

    internal PoolBinding(Container container, Type item, Type pool, Func<Container, PoolBinding, object> make)
        : base(container, item, Scope.Cached, null, pool, typeof(IDisposable)) => this.make = make;

    public PoolBinding From(Func<Container, object?> item)
    {
        source = (container, _) => item(container);
        return this;
    }

    private protected override object MakeInstance()
    {
        Request.Answer(this);
        return make(Container, this);
    }
}
