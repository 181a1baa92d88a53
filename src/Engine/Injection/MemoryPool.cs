using Engine.Hosting;
using Engine.Scenes;

namespace Engine.Injection;

/// <summary>Implemented by pooled things that want to know when they go out and come back.</summary>
public interface IPooled<T> where T : class
{
    void OnSpawned(MemoryPool<T> pool);
    void OnDespawned();
}

/// <summary>Things that are used again, the one that came back last first. It makes another when none is idle. What stands on a scene
/// object is switched off while it is idle.</summary>
public sealed class MemoryPool<T> : IDisposable where T : class
{
    readonly ObjectPool<T> pool;

    internal MemoryPool(Func<T> make, int size)
    {
        pool = new ObjectPool<T>(make, Wake, Rest, Discard, int.MaxValue);
        pool.Fill(size);
    }

    public int IdleCount => pool.IdleCount;

    public T Spawn() => pool.Take();

    public void Despawn(T thing)
    {
        if (pool.IsIdle(thing)) Log.Error($"{thing} was given back to its pool twice.");
        else pool.Return(thing);
    }

    void Wake(T thing)
    {
        if (thing is SceneBehaviour behaviour) behaviour.Object.Active = true;
        (thing as IPooled<T>)?.OnSpawned(this);
    }

    static void Rest(T thing)
    {
        (thing as IPooled<T>)?.OnDespawned();
        if (thing is SceneBehaviour behaviour) behaviour.Object.Active = false;
    }

    static void Discard(T thing)
    {
        if (thing is SceneBehaviour behaviour) behaviour.Object.Destroy();
        else (thing as IDisposable)?.Dispose();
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
