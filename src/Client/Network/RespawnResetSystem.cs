using Pexa.Common.Character.DeathInfo;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.RPC;
using Command = Pexa.Common.Input.Input;

namespace Pexa.Client.Network;

/// <summary>Puts the player's hero and camera where the server says that the hero comes into the level, without waiting for a snapshot.
/// The hero is held there until a snapshot knows of it; when one has come first, the hero is left where it has gone since.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<SimulationGroup>]
[After<TransformGroup>]
public sealed class RespawnResetSystem : SystemBase
{
    Query _messages = null!,
        _own = null!,
        _filmed = null!;
    RespawnPositionRPC _place;
    NetworkTick _heldUntil;

    protected override void OnCreate()
    {
        _messages = World.Query<RespawnPositionRPC, ReceivedRpc>();
        _own = Query()
            .All<OwnedLocally, ActualSkinData, Command>()
            .All<CharacterBodyRotationComponent, LocalTransform, GeneralInputComponent>()
            .All<Predicted>();
        _filmed = World.Query<CameraFollowsMe, CameraTargetComponent>();
        Require(_own, "the player's hero");
    }

    protected override void OnUpdate()
    {
        var hero = _own.First;
        var hasArrived = TakeMessages();
        var isHeld =
            _heldUntil.IsValid && _heldUntil.IsNewerThan(((NetworkClient)World.Singleton<NetworkEnd>()).AppliedTick);
        if (isHeld)
            Move(hero);
        if (!hasArrived)
            return;

        World.Remove<DeathInfo>(hero);
        World.Get<CharacterBodyRotationComponent>(hero).Rotation = _place.Rotation;
        World.Buffer<Command>(hero).Clear();
        foreach (var row in _filmed)
            MoveCamera(row.Get<CameraTargetComponent>());
    }

    bool TakeMessages()
    {
        if (_messages.IsEmpty)
            return false;

        foreach (var row in _messages)
        {
            _place = row.Get<RespawnPositionRPC>();
            _heldUntil = row.Get<ReceivedRpc>().SentTick;
        }

        _messages.DestroyAll();
        return true;
    }

    void Move(Entity hero)
    {
        ref var transform = ref World.Get<LocalTransform>(hero);
        transform.Rotation = _place.Rotation;
        transform.Position = _place.Position;

        ref var input = ref World.Get<GeneralInputComponent>(hero);
        input.ProcessedRunDirection = input.ProcessedFaceDirection = _place.Rotation;
        input.ProcessedMoveDirection = Vector3.Zero;

        var body = World.Get<ActualSkinData>(hero).GradeEntity;
        if (World.Has<LocalTransform>(body) && !World.Has<Parent>(body))
            World.Set(body, new LocalTransform(_place.Position, _place.Rotation));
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

        var place = new LocalTransform(_place.Position, _place.Rotation);
        followed.World = lookedAt.World = place;
        foreach (var camera in cameras.BindTo)
            camera.GoBehind(place);
    }
}
