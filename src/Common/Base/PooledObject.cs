using Engine.Scenes;

namespace Pexa.Common.Base;

/// <summary>Puts a scene object away in whatever way suits it.</summary>
public interface IReleaseStrategy
{
    void Release();
}

/// <summary>On every object from a <see cref="SceneObjectPool"/>; puts it back.</summary>
public class PooledObject : SceneBehaviour, IReleaseStrategy
{
    sealed class Handle(ObjectPool<PooledObject> pool, PooledObject element) : IDisposable
    {
        public void Dispose() => pool.Return(element);
    }

    Handle? _handle;

    /// <summary>Puts the object back; null while it is in the pool.</summary>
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
