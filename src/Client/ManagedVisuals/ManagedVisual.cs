namespace Pexa.Client;

/// <summary>Part of an entity that will be shown by a copy of a scene object. It is removed when the copy has been
/// made.</summary>
public sealed class ManagedVisualComponent : IComponent
{
    public SceneObject? Visual;
}

/// <summary>Request to create an object pool for the entity's visual; meant for templates.</summary>
public struct CreateObjectPool : IComponent;

/// <summary>While this is enabled, the visual is taken from its pool. Otherwise it is a new copy.</summary>
public struct PoolableObject : IComponent, IEnableable;

/// <summary>Links an entity to the scene object that shows it.</summary>
public sealed class ManagedVisualTransform(ManagedObjectFacade facade) : IComponent
{
    public ManagedObjectFacade ManagedObjectFacade => facade;
}

/// <summary>Root behaviour of a visual. After its object is destroyed, its methods do nothing.</summary>
public sealed class ManagedObjectFacade : SceneBehaviour
{
    Trail? Trail => Object.Find<TrailRendererCleaner>()?.Trail;

    public void Activate() => Switch(true);

    public void Deactivate() => Switch(false);

    /// <summary>Moves the object to its entity; the object keeps its own scale.</summary>
    public void SynchronizePositionWithEntity(in LocalToWorld transform)
    {
        if (!IsDestroyed)
            Object.World = new LocalTransform(transform.Position, transform.Rotation, Object.World.Scale);
    }

    protected override void OnAwake() => Trail?.Clear();

    void Switch(bool on)
    {
        if (IsDestroyed || Object.Active == on)
            return;

        Object.Active = on;
        if (Trail is not { } trail)
            return;
        trail.Clear();
        trail.Emits = on;
    }
}
