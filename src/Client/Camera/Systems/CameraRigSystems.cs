using Engine.Cameras;
using Pexa.Common.LevelManagement;

namespace Pexa.Client.Camera;

/// <summary>Runs the camera rig only while a battle is prepared or played.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[Before<TransformGroup>]
[RunsIn(WorldKind.Client)]
public sealed class EnableDisableCameraRigSystem : SystemBase
{
    public static bool IsCameraRigEnabledInState(State state) => state is State.PreparingForBattle or State.Game;

    protected override void OnCreate()
    {
        World.Create(new MainCameraState());
        Require<CamerasListRef>();
        Require<ClientFlowState>();
        Require<MainCameraState>();
    }

    protected override void OnUpdate()
    {
        if (World.TrySingleton(out NetworkTime time) && time.IsPartialTick)
            return;
        Switch(IsCameraRigEnabledInState(World.Singleton<ClientFlowState>().State));
    }

    protected override void OnStopRunning()
    {
        if (World.HasSingleton<MainCameraState>() && World.HasSingleton<CamerasListRef>())
            Switch(false);
    }

    void Switch(bool on)
    {
        ref var state = ref World.Singleton<MainCameraState>();
        if (state.IsCameraRigEnabled == on)
            return;
        state.IsCameraRigEnabled = on;
        if (on && World.TrySingleton(out CameraPitch pitch))
            foreach (var camera in World.Singleton<CamerasListRef>().CamerasList.BindTo)
                (camera as OrbitCamera)?.RestPitch = pitch.Value;
        if (World.Singleton<CamerasListRef>().CamerasList.Brain is { IsDestroyed: false } brain)
            brain.Enabled = on;
    }
}

[InGroup<SimulationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CameraFovSystem : SystemBase
{
    /// <summary>Degrees; smaller changes are ignored.</summary>
    const float SmallestChange = 0.001f;

    protected override void OnCreate()
    {
        Require<DefaultCameraFov>();
        Require<CurrentFov>();
        Require<CamerasListRef>();
        Require<MainCameraState>();
    }

    protected override void OnUpdate()
    {
        ref readonly var cameras = ref World.Singleton<CamerasListRef>();
        if (World.Singleton<MainCameraState>().IsCameraRigEnabled)
            SetFov(World.Singleton<DefaultCameraFov>().Value, cameras);
        else if (World.TrySingleton(out CustomCameraFov custom))
            SetFov(custom.Value, cameras);
    }

    void SetFov(float fieldOfView, in CamerasListRef cameras)
    {
        ref var current = ref World.Singleton<CurrentFov>();
        if (MathF.Abs(fieldOfView - current.Value) <= SmallestChange)
            return;
        cameras.CamerasList.Brain.FieldOfView = current.Value = fieldOfView;
    }
}

/// <summary>Moves the output camera to the fixed position of the scene while the camera rig is off.</summary>
[InGroup<SimulationGroup>]
[After<EnableDisableCameraRigSystem>]
[RunsIn(WorldKind.Client)]
public sealed class SetCameraToFixedPositionSystem : SystemBase
{
    Query _fixedPositions = null!;

    protected override void OnCreate()
    {
        _fixedPositions = World.Query<FixedCameraPosition, LocalTransform>();
        Require<CamerasListRef>();
        Require<MainCameraState>();
    }

    protected override void OnUpdate()
    {
        if (World.Singleton<MainCameraState>().IsCameraRigEnabled)
            return;
        var camera = World.Singleton<CamerasListRef>().CamerasList.Brain.OutputCamera;
        foreach (var row in _fixedPositions)
        {
            ref readonly var transform = ref row.Get<LocalTransform>();
            camera.Position = transform.Position;
            camera.Rotation = transform.Rotation;
        }
    }
}
