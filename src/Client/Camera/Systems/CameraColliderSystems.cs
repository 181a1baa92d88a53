using Pexa.Common.LevelManagement;
using Pexa.Common.LevelManagement.Systems;
using Pexa.Utils.Extensions;

namespace Pexa.Client.Camera;

/// <summary>Gives the camera colliders the world of the match, in which they look for obstacles.</summary>
[InGroup<InitializationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CameraPhysicWorldUpdateSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<SharedData>();
        foreach (var camera in World.FindSceneObject<CamerasList>()?.BindTo ?? [])
            camera.Object.Get<EcsCameraRigCollider>()?.SetUp(World);
    }

    protected override void OnUpdate() { }
}

/// <summary>Disables the camera colliders while a level loads and shortly after, because not all of its bodies are
/// there yet.</summary>
[InGroup<LateSimulationGroup>]
[After<LevelLoadSystem>]
[RunsIn(WorldKind.Client)]
public sealed class CameraColliderControlSystem : SystemBase
{
    const float _delay = 2;

    readonly List<EcsCameraRigCollider> _colliders = [];
    NetworkTick _enableColliderTick;

    protected override void OnCreate()
    {
        Require<TickRate>();
        Require<LoadLevelSystemData>();
        foreach (var camera in World.FindSceneObject<CamerasList>()?.BindTo ?? [])
            if (camera.Object.Get<EcsCameraRigCollider>() is { } collider)
                _colliders.Add(collider);
    }

    protected override void OnUpdate()
    {
        var tick = World.Singleton<NetworkTime>().ServerTick;
        if (!tick.IsValid)
            return;
        if (!LevelLoadSystem.IsLevelSceneLoaded(World))
        {
            _enableColliderTick = NetworkTick.Invalid;
            Switch(false);
        }
        else if (!_enableColliderTick.IsValid)
            _enableColliderTick = tick.Add(
                TimeExtensions.TicksByRate(_delay, World.Singleton<TickRate>().SimulationTickRate)
            );
        else if (tick.IsNewerThan(_enableColliderTick))
            Switch(true);
    }

    protected override void OnDestroy() => Switch(false);

    void Switch(bool on)
    {
        foreach (var collider in _colliders)
            if (!collider.IsDestroyed)
                collider.Enabled = on;
    }
}
