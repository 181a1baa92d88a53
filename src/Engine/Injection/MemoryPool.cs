using Engine.Hosting;
using Engine.Scenes;

namespace Engine.Injection;

/// <summary>Implemented by pooled things that want to know when they go out and come back.</summary>
public interface IPooled<T>
    where T : class
{
    void OnSpawned(MemoryPool<T> pool);
    void OnDespawned();
}

/// <summary>Things that are used again, the one that came back last first. It makes another when none is idle. What stands on a scene
/// object is switched off while it is idle, and waits where it was made: not below its last user, who may be destroyed.</summary>
public sealed class MemoryPool<T> : IDisposable
    where T : class
{
    readonly ObjectPool<T> pool;
    SceneObject? home;

    internal MemoryPool(Func<T> make, int size)
    {
        pool = new ObjectPool<T>(() => Made(make()), Wake, Rest, Discard, int.MaxValue);
        pool.Fill(size);
    }

    public int IdleCount => pool.IdleCount;

    public T Spawn()
    {
        while (true)
            if (pool.Take() is var thing and not SceneBehaviour { IsDestroyed: true })
                return thing;
    }

    public void Despawn(T thing)
    {
        if (pool.IsIdle(thing))
            Log.Error($"{thing} was given back to its pool twice.");
        else
            pool.Return(thing);
    }

    T Made(T thing)
    {
        if (thing is SceneBehaviour { IsDestroyed: true })
            throw new InvalidOperationException($"A new {typeof(T).Name} for a pool destroyed itself.");
        home = (thing as SceneBehaviour)?.Object.Parent;
        return thing;
    }

    void Wake(T thing)
    {
        if (thing is SceneBehaviour { IsDestroyed: true })
            return;
        if (thing is SceneBehaviour behaviour)
            behaviour.Object.Active = true;
        (thing as IPooled<T>)?.OnSpawned(this);
    }

    void Rest(T thing)
    {
        (thing as IPooled<T>)?.OnDespawned();
        if (thing is not SceneBehaviour { IsDestroyed: false, Object: var obj })
            return;
        obj.Active = false;
        if (obj.Parent != home && home is not { IsDestroyed: true })
            obj.SetParent(home);
    }

    static void Discard(T thing)
    {
        if (thing is SceneBehaviour behaviour)
            behaviour.Object.Destroy();
        else
            (thing as IDisposable)?.Dispose();
    }

    public void Dispose() => pool.Dispose();
}

/// <summary>Binds a pool. What <see cref="Binding"/> says about the source of an object is said here about each thing in it.</summary>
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

    private protected override object MakeThing()
    {
        Request.Answer(this);
        return make(Container, this);
    }
}
