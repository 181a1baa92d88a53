using Engine.Scenes;

namespace Pexa.Common.Base;

/// <summary>Ties a scene object to an entity: when the entity is destroyed, the object returns to its pool or is
/// destroyed.</summary>
public sealed class ReleaseObjectComponent : IComponent, IDisposable
{
    public SceneObject? SceneObjectRef;

    public void Dispose()
    {
        if (SceneObjectRef is not { IsDestroyed: false } tied)
            return;
        if (tied.Get<IReleaseStrategy>() is { } strategy)
            strategy.Release();
        else
            tied.Destroy();
    }
}
