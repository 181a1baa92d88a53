namespace Pexa.Client;

/// <summary>On an entity that is to be shown by a copy of a scene object, until it has that copy.</summary>
public sealed class ManagedVisualComponent : IComponent
{
    public SceneObject? Visual;
}

/// <summary>Asks for a pool of the entity's visual; meant for templates.</summary>
public struct CreateObjectPool : IComponent;

/// <summary>On: the visual comes from its pool. Off or missing: it is a fresh copy.</summary>
public struct PoolableObject : IComponent, IEnableable;

/// <summary>On an entity that has its visual.</summary>
public sealed class ManagedVisualTransform(ManagedObjectFacade facade) : IComponent
{
    public ManagedObjectFacade ManagedObjectFacade => facade;
}

/// <summary>On the top object of a visual. Once that is destroyed, by whomever, nothing here does anything.</summary>
public sealed class ManagedObjectFacade : SceneBehaviour
{
    Trail? Trail => Object.Find<TrailRendererCleaner>()?.Trail;

    public void Activate() => Switch(true);

    public void Deactivate() => Switch(false);

    /// <summary>The object keeps its own scale.</summary>
    public void SynchronizePositionWithEntity(in LocalToWorld place)
    {
        if (!IsDestroyed)
            Object.World = new LocalTransform(place.Position, place.Rotation, Object.World.Scale);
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
