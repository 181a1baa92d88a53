using Engine.Navigation;

namespace Pexa.Server.Bot.Systems;

/// <summary>On the navigation entity of a level: the ground, until it is there.</summary>
public struct WeakReferenceNavMeshData : IComponent
{
    public Asset<NavMeshData> WeakNavMeshRef;
}

/// <summary>On the navigation entity of a level: the links between its islands, until they are there.</summary>
public struct WeakReferenceBotNavigationComponent : IComponent
{
    public Asset<GraphSceneBehaviour> WeakGraphRef;
}

/// <summary>The ground is there.</summary>
public struct NavMeshComponent : IComponent, ICleanup
{
    public Asset<NavMeshData> NavMeshWeakReference;
    public NavMeshHandle Registration;

    public readonly NavMeshData? NavMesh => NavMeshWeakReference.Result;
}

/// <summary>The links are there. One a world.</summary>
public sealed class BotNavigationProviderComponent : IComponent, ICleanup
{
    public required Asset<GraphSceneBehaviour> GraphWeakReference { get; init; }
    public GraphSceneBehaviour? Graph => GraphWeakReference.Result;
}

/// <summary>Gone while the clean-up components are still there: the level has been unloaded.</summary>
public struct NavigationCleanupPreventionTag : IComponent;

public struct NavMeshNeedLoadTag : IComponent;

/// <summary>Where the ground stands.</summary>
public struct NavMeshDataInstanceComponent : IComponent
{
    public NavMeshHandle Value;
    public Vector3 LastPosition;
    public Quaternion LastRotation;
}
