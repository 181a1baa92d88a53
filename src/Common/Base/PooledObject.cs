using Engine.Scenes;

namespace Pexa.Common.Base;

/// <summary>Disposes of a scene object: returns it to a pool, for example.</summary>
public interface IReleaseStrategy
{
    void Release();
}

/// <summary>Component on each object from a <see cref="SceneObjectPool"/>, which returns the object to the
/// pool.</summary>
public class PooledObject : SceneBehaviour, IReleaseStrategy
{
    sealed class Handle(ObjectPool<PooledObject> pool, PooledObject element) : IDisposable
    {
        public void Dispose() => pool.Return(element);
    }

    Handle? _handle;

    /// <summary>Returns the object to the pool when disposed; null while the object is in the pool.</summary>
    public IDisposable? ReturnToPool { get; private set; }
    public string TemplateName { get; internal set; } = "";

    public virtual void Release()
    {
        ReturnToPool?.Dispose();
        ReturnToPool = null;
    }

    public virtual void OnSpawned() { }

    public virtual void OnDespawned() => ReturnToPool = null;

    internal void GiveOut(ObjectPool<PooledObject> pool) => ReturnToPool = _handle ??= new Handle(pool, this);

    protected override void OnDestroyed() => OnDespawned();
}
