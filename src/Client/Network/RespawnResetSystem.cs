using Pexa.Common.Character.DeathInfo;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.RPC;
using Command = Pexa.Common.Input.Input;

namespace Pexa.Client.Network;

/// <summary>Moves the player's hero and camera to the spawn point that the server has chosen, without waiting for a
/// snapshot. The hero is held there until a snapshot confirms it. If that snapshot came first, the hero isn't moved
/// back.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<SimulationGroup>]
[After<TransformGroup>]
public sealed class RespawnResetSystem : SystemBase
{
    Query _messages = null!,
        _own = null!,
        _followed = null!;
    RespawnPositionRPC _spawn;
    NetworkTick _heldUntil;

    protected override void OnCreate()
    {
        _messages = World.Query<RespawnPositionRPC, ReceivedRpc>();
        _own = Query()
            .All<OwnedLocally, ActualSkinData, Command>()
            .All<CharacterBodyRotationComponent, LocalTransform, GeneralInputComponent>()
            .All<Predicted>();
        _followed = World.Query<CameraFollowsMe, CameraTargetComponent>();
        Require(_own, "the player's hero");
    }

    protected override void OnUpdate()
    {
        var hero = _own.First;
        if (!TakeMessages())
            return;

        Hold();

        World.Remove<DeathInfo>(hero);
        World.Get<CharacterBodyRotationComponent>(hero).Rotation = _spawn.Rotation;
        World.Buffer<Command>(hero).Clear();
        foreach (var row in _followed)
            MoveCamera(row.Get<CameraTargetComponent>());
    }

    /// <summary>Moves the hero to the spawn point again, unless a snapshot has confirmed it.</summary>
    internal void Hold()
    {
        var hero = _own.First;
        if (hero.IsNull || !_heldUntil.IsValid)
            return;
        if (_heldUntil.IsNewerThan(((NetworkClient)World.Singleton<NetworkEnd>()).AppliedTick))
            Move(hero);
        else
            _heldUntil = default;
    }

    bool TakeMessages()
    {
        if (_messages.IsEmpty)
            return false;

        foreach (var row in _messages)
        {
            _spawn = row.Get<RespawnPositionRPC>();
            _heldUntil = row.Get<ReceivedRpc>().SentTick;
        }

        _messages.DestroyAll();
        return true;
    }

    void Move(Entity hero)
    {
        ref var transform = ref World.Get<LocalTransform>(hero);
        transform.Rotation = _spawn.Rotation;
        transform.Position = _spawn.Position;

        ref var input = ref World.Get<GeneralInputComponent>(hero);
        input.ProcessedRunDirection = input.ProcessedFaceDirection = _spawn.Rotation;
        input.ProcessedMoveDirection = Vector3.Zero;

        var body = World.Get<ActualSkinData>(hero).GradeEntity;
        if (World.Has<LocalTransform>(body) && !World.Has<Parent>(body))
            World.Set(body, new LocalTransform(_spawn.Position, _spawn.Rotation));
    }

    void MoveCamera(in CameraTargetComponent target)
    {
        if (
            target
            is not {
                CameraRigFollowTarget: { IsDestroyed: false } followed,
                CameraRigLookAtTarget: { } lookedAt,
                CamerasList: { } cameras
            }
        )
            return;

        var transform = new LocalTransform(_spawn.Position, _spawn.Rotation);
        followed.World = lookedAt.World = transform;
        foreach (var camera in cameras.BindTo)
            camera.ViewFromBehind(_spawn.Rotation);
    }
}

/// <summary>Holds the player's hero at the spawn point after the ticks of each frame, before anything is drawn. An older
/// snapshot has put them back to where they died.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[Before<TransformGroup>]
public sealed class HoldAtSpawnPointSystem : SystemBase
{
    protected override void OnUpdate() => World.System<RespawnResetSystem>().Hold();
}
