using Engine.Cameras;
using Engine.Physics;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Enums;
using Pexa.Common.Score;

namespace Pexa.Client.Camera;

/// <summary>Once a frame, when all positions are interpolated, moves the scene objects that the cameras follow and look
/// at onto the chosen characters, then steps the camera rig. After a death the camera looks at the killer.</summary>
[InGroup<AfterInterpolationSystemGroup>(Last = true)]
[RunsIn(WorldKind.Client)]
public sealed class FollowTargetBindSystem : SystemBase
{
    /// <summary>Offset from a hero's feet to the middle of the body.</summary>
    static readonly Vector3 Middle = new(0, 0.9f, 0);

    SceneObject? _cameraRigFollowTarget,
        _cameraRigLookAtTarget;
    readonly GroundBelow _ground = new();
    int _followToEntity,
        _lookAtEntity;
    Query _own = null!,
        _hit = null!,
        _followed = null!,
        _lookedAt = null!;

    protected override void OnCreate()
    {
        _own = Query().All<CharacterTag, OwnedLocally, IsDead, PlayerLink>();
        _hit = Query().All<OwnedLocally, HitmarkHolder, IsDead, CameraTargetComponent>();
        _followed = Query().All<LocalToWorld, IsDead, CameraFollowsMe, CameraTargetComponent>();
        _lookedAt = Query().All<LocalToWorld, IsDead, CameraIsLookingAtMe, CameraTargetComponent>();
        Require<KillScoreSettings>();
        Require<TickRate>();
        Require<PhysicsWorld>();
        Require<CamerasListRef>();
        Require<MainCameraState>();
        if (!World.TrySingleton(out SceneStageLink scene))
            return;
        _cameraRigFollowTarget = scene.Stage.Create("CameraRigFollowTarget");
        _cameraRigLookAtTarget = scene.Stage.Create("CameraRigLookAtTarget");
    }

    protected override void OnDestroy()
    {
        _cameraRigFollowTarget?.Destroy();
        _cameraRigLookAtTarget?.Destroy();
    }

    protected override void OnUpdate()
    {
        var cameras = World.Singleton<CamerasListRef>().CamerasList;
        if (IsUnbound())
        {
            // The camera has to see a hero who returns in this frame. In the next one they may have turned away.
            World.TrySystem<BindCameraToLocalPlayerSystem>()?.Bind();
            SetCameraRotationControlAndCollision(true, cameras);
        }
        LookAtKiller(cameras);
        if (MoveTarget(_followed, _cameraRigFollowTarget!, ref _followToEntity, cameras))
        {
            foreach (var camera in cameras.BindTo)
                camera.Follow = _cameraRigFollowTarget;
            cameras.StudioListener.SetAttenuationObject(_cameraRigFollowTarget);
            // A player whose hero won't return watches the others, and may turn the camera again.
            SetCameraRotationControlAndCollision(true, cameras);
        }
        if (MoveTarget(_lookedAt, _cameraRigLookAtTarget!, ref _lookAtEntity, cameras))
            foreach (var camera in cameras.BindTo)
                camera.LookAt = _cameraRigLookAtTarget;
        foreach (var row in _followed)
        {
            var isDead = row.Get<IsDead>().DeathTime.IsValid;
            foreach (var camera in cameras.BindTo)
                camera.StandsStill = isDead;
            cameras.Brain.OutputCamera.IsSubjectDown = isDead;
            HoldAboveGround(isDead, cameras);
        }
        var isFilming = World.Singleton<MainCameraState>().IsCameraRigEnabled;
        if (isFilming)
            cameras.Brain.Step(DeltaTime);
        var hasSubject = isFilming && !_followed.IsEmpty;
        cameras.Brain.OutputCamera.Subject = hasSubject ? _cameraRigFollowTarget!.World.Position + Middle : null;
    }

    /// <summary>Whether the local player's character is in play but isn't followed by the camera.</summary>
    bool IsUnbound()
    {
        var isUnbound = false;
        foreach (var row in _own)
        {
            var player = row.Get<PlayerLink>().PlayerEntity;
            if (!World.TryGet(player, out WinnerTag winner) || !World.TryGet(player, out DroppedTag dropped))
                continue;
            if (winner.IsWinner || dropped.IsDropped || row.Get<IsDead>().DeathTime.IsValid)
                continue;
            isUnbound |= !row.IsEnabled<CameraFollowsMe>() || !row.IsEnabled<CameraIsLookingAtMe>();
        }
        return isUnbound;
    }

    void LookAtKiller(CamerasList cameras)
    {
        foreach (var row in _hit)
        {
            var hit = row.Get<HitmarkHolder>();
            var death = row.Get<IsDead>().DeathTime;
            if (!death.IsValid || !World.Exists(hit.Character))
                return;
            var isSuicide = ScoreExtension.IsSuicide(
                World.Singleton<KillScoreSettings>(),
                hit.HitTick,
                death,
                World.Singleton<TickRate>().SimulationTickRate
            );
            var isOwnHit =
                World.Exists(hit.Player)
                && World.Has<OwnedLocally>(hit.Player)
                && World.IsEnabled<OwnedLocally>(hit.Player);
            InitCameraComponentIfNull(ref row.Get<CameraTargetComponent>(), cameras);
            LookAt(row.Entity, false);
            LookAt(hit.Character, !isOwnHit && !isSuicide);
            SetCameraRotationControlAndCollision(false, cameras);
            return;
        }

        void LookAt(Entity character, bool on)
        {
            if (World.Has<CameraIsLookingAtMe>(character))
                World.SetEnabled<CameraIsLookingAtMe>(character, on);
        }
    }

    /// <summary>Moves <paramref name="target"/> onto the living character in <paramref name="chosen"/>. Returns whether
    /// that is another character than <paramref name="last"/>.</summary>
    bool MoveTarget(Query chosen, SceneObject target, ref int last, CamerasList cameras)
    {
        foreach (var row in chosen)
        {
            if (row.Get<IsDead>().DeathTime.IsValid)
                return false;
            ref readonly var transform = ref row.Get<LocalToWorld>();
            if (transform.Value == default)
                return false; // The character is so new that its world matrix hasn't been computed.
            InitCameraComponentIfNull(ref row.Get<CameraTargetComponent>(), cameras);
            target.World = new LocalTransform(transform.Position, transform.Rotation);
            if (last == row.Entity.Index)
                return false;
            last = row.Entity.Index;
            return true;
        }
        return false;
    }

    void InitCameraComponentIfNull(ref CameraTargetComponent target, CamerasList cameras)
    {
        if (target.CamerasList != null)
            return;
        target = new CameraTargetComponent
        {
            CamerasList = cameras,
            CameraRigFollowTarget = _cameraRigFollowTarget,
            CameraRigLookAtTarget = _cameraRigLookAtTarget,
        };
    }

    void SetCameraRotationControlAndCollision(bool enabled, CamerasList cameras)
    {
        foreach (var camera in cameras.BindTo)
        {
            if (camera.Object.Get<CameraInputProvider>() is { } input)
                input.Enabled = enabled;
            if (camera.Object.Get<EcsCameraRigCollider>() is { } collider)
                collider.Enabled = enabled;
        }
        if (World.TrySystem<CameraColliderControlSystem>() is { } control)
            control.Enabled = enabled;
    }

    /// <summary>While a hero falls out of the level, the camera stays above the last ground and watches them. After the
    /// death it looks at that ground, unless it looks at a killer.</summary>
    void HoldAboveGround(bool isDead, CamerasList cameras)
    {
        if (!isDead)
            _ground.Update(
                World.Singleton<PhysicsWorld>(),
                _cameraRigFollowTarget!.World.Position,
                World.TrySingleton(out PhysicsStep rules) ? rules.Gravity : new PhysicsStep().Gravity,
                DeltaTime
            );
        foreach (var camera in cameras.BindTo)
            camera.LostGroundHeight = _ground.LostGround?.Y;
        if (isDead && _ground.LostGround is { } ground && !IsLookingAtTheLiving())
            _cameraRigLookAtTarget!.World = LocalTransform.At(ground);
    }

    bool IsLookingAtTheLiving()
    {
        foreach (var row in _lookedAt)
            if (!row.Get<IsDead>().DeathTime.IsValid)
                return true;
        return false;
    }
}
