using System.Numerics;
using Engine.Scenes;
using Engine.UI;

namespace Pexa.Meta.Infrastructure;

/// <summary>Returns a view to where it came from, such as a pool.</summary>
public interface IResourceReleaseStrategy
{
    void Release();
}

/// <summary>A view that can be disconnected from its model.</summary>
public interface IUnbindable
{
    void Unbind();
}

public sealed class ObjectDestroyReleaseStrategy : SceneBehaviour, IResourceReleaseStrategy
{
    public void Release() => Object.Destroy();
}

/// <summary>Belongs to the root object of a view from a pool. It restores the view's rectangle for the next user, since
/// lists and layouts change it.</summary>
public sealed class PoolableObject : SceneBehaviour, IPooled<PoolableObject>, IResourceReleaseStrategy
{
    MemoryPool<PoolableObject>? _pool;
    (Vector2 pivot, Vector2 min, Vector2 max, Vector2 size, Vector2 position)? _initial;

    public void OnSpawned(MemoryPool<PoolableObject> pool)
    {
        _pool = pool;
        Restore();
    }

    public void OnDespawned() => _pool = null;

    public void Despawn() => _pool?.Despawn(this);

    /// <summary>Unbinds all views below this object, and returns this object and all pooled objects below it to their
    /// pools.</summary>
    public void Release()
    {
        var views = new List<IUnbindable>();
        Object.FindAll(views);
        foreach (var view in views)
            view.Unbind();
        var pooled = new List<PoolableObject>();
        Object.FindAll(pooled);
        foreach (var poolable in pooled)
            poolable.Despawn();
        Restore();
    }

    protected override void OnAwake() => Restore();

    protected override void OnDestroyed() => _pool = null;

    /// <summary>A copy belongs to no pool, and stays where it is placed.</summary>
    protected override void OnCopied()
    {
        _pool = null;
        _initial = null;
    }

    /// <summary>Restores the original rectangle. The first call stores it.</summary>
    void Restore()
    {
        if (Object.Get<RectTransform>() is not { } rect)
            return;
        _initial ??= (rect.Pivot, rect.AnchorMin, rect.AnchorMax, rect.SizeDelta, rect.AnchoredPosition);
        var initial = _initial.Value;
        rect.Pivot = initial.pivot;
        rect.AnchorMin = initial.min;
        rect.AnchorMax = initial.max;
        rect.SizeDelta = initial.size;
        rect.AnchoredPosition = initial.position;
    }
}
