using System.Numerics;
using Engine.Scenes;
using Engine.UI;

namespace Pexa.Meta.Infrastructure;

/// <summary>How a view goes back to where it came from.</summary>
public interface IResourceReleaseStrategy
{
    void Release();
}

/// <summary>A view that can drop what ties it to a model.</summary>
public interface IUnbindable
{
    void Unbind();
}

public sealed class ObjectDestroyReleaseStrategy : SceneBehaviour, IResourceReleaseStrategy
{
    public void Release() => Object.Destroy();
}

/// <summary>On top of a view that comes from a pool. Whatever a list or a layout did to its rectangle is undone for the next user.</summary>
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

    /// <summary>Unbinds all views in it, and gives it and all pooled things in it back, each to its own pool.</summary>
    public void Release()
    {
        var views = new List<IUnbindable>();
        Object.FindAll(views);
        foreach (var view in views)
            view.Unbind();
        var pooled = new List<PoolableObject>();
        Object.FindAll(pooled);
        foreach (var one in pooled)
            one.Despawn();
        Restore();
    }

    protected override void OnAwake() => Restore();

    protected override void OnDestroyed() => _pool = null;

    protected override void OnCopied() => _pool = null;

    /// <summary>The first time it takes note of how things are.</summary>
    void Restore()
    {
        if (Object.Get<RectTransform>() is not { } rect)
            return;
        _initial ??= (rect.Pivot, rect.AnchorMin, rect.AnchorMax, rect.SizeDelta, rect.AnchoredPosition);
        (rect.Pivot, rect.AnchorMin, rect.AnchorMax, rect.SizeDelta, rect.AnchoredPosition) = _initial.Value;
    }
}
