using Engine.Navigation;

namespace Pexa.Server.Bot.Systems;

/// <summary>On the navigation entity of a level: the navigation mesh, until it has been loaded.</summary>
public struct WeakReferenceNavMeshData : IComponent
{
    public Asset<NavMeshData> WeakNavMeshRef;
}

/// <summary>On the navigation entity of a level: the links between the islands, until they have been loaded.</summary>
public struct WeakReferenceBotNavigationComponent : IComponent
{
    public Asset<GraphSceneBehaviour> WeakGraphRef;
}

/// <summary>On the navigation entity of a level: the loaded navigation mesh.</summary>
public struct NavMeshComponent : IComponent, ICleanup
{
    public Asset<NavMeshData> NavMeshWeakReference;
    public NavMeshHandle Registration;

    public readonly NavMeshData? NavMesh => NavMeshWeakReference.Result;
}

/// <summary>Singleton with the loaded links between the islands.</summary>
public sealed class BotNavigationProviderComponent : IComponent, ICleanup
{
    public required Asset<GraphSceneBehaviour> GraphWeakReference { get; init; }
    public GraphSceneBehaviour? Graph => GraphWeakReference.Result;
}

/// <summary>Removed with the level, while the clean-up components remain. Its absence so tells that the level has been
/// unloaded.</summary>
public struct NavigationCleanupPreventionTag : IComponent;

public struct NavMeshNeedLoadTag : IComponent;

/// <summary>Position at which a navigation mesh was registered last.</summary>
public struct NavMeshDataInstanceComponent : IComponent
{
    public NavMeshHandle Value;
    public Vector3 LastPosition;
    public Quaternion LastRotation;
}
