using Platform = Pexa.Common.MovingPlatform.MovingPlatform;

namespace Pexa.Common.Gameplay.MovingPlatform;

/// <summary>Moves the platforms that were sent to a waypoint. On arrival their timetable goes on from there.</summary>
[InGroup<BeforePhysicsGroup>]
[After<MovingPlatformSystem>]
public sealed class MovingPlatformForceMoveSystem : SystemBase
{
    Query _moves = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<LevelMapLoaded>();
        Require(_moves = Query().All<MovingPlatformForceMovement>().Simulated(), nameof(MovingPlatformForceMovement));
    }

    protected override void OnUpdate()
    {
        ref readonly var world = ref World.Singleton<WorldContext>();
        if (!world.CurrentTick.IsValid)
            return;
        var commands = World.Commands<AfterFrameDataSystemEcb>();
        foreach (var row in _moves)
        {
            ref readonly var move = ref row.Get<MovingPlatformForceMovement>();
            if (!World.TryGet(move.TargetEntity, out Platform sent) || !sent.IsForceMovingByAction)
            {
                // It has arrived, was put elsewhere or is gone; on a client the server's word ends the move.
                if (World.HasAuthority)
                    commands.Destroy(row.Entity);
                continue;
            }
            ref var platform = ref World.Get<Platform>(move.TargetEntity);
            ref var place = ref World.Get<LocalTransform>(move.TargetEntity);
            ref readonly var waypoint = ref platform.Timetable[move.IndexInBlobArray];

            platform.PreviousFixedRateTransform = PoseAt(move, waypoint, Progress(move, world.CurrentTick.Add(-1)));
            var progress = Progress(move, world.CurrentTick);
            var pose = platform.CurrentFixedRateTransform = PoseAt(move, waypoint, progress);
            place.Position = pose.pos;
            place.Rotation = pose.rot;
            SetReachPointState(progress, ref platform, world, waypoint, out var hasEffect, commands, row.Entity);
            MovingPlatformSystem.MoveChildren(
                World,
                World.TryBuffer<MovingPlatformChilds>(move.TargetEntity),
                place,
                commands
            );
            if (hasEffect)
                MovingPlatformSystem.PlayEffect(
                    move.TargetEntity,
                    place,
                    waypoint.Effect,
                    waypoint.SpawnEffectsAsChild,
                    world,
                    commands
                );
        }
    }

    /// <summary>Share of the way at a tick. A way that takes no time has been made.</summary>
    static float Progress(in MovingPlatformForceMovement move, NetworkTick tick)
    {
        var done = tick.TicksSince(move.StartMoveTick);
        var all = move.EndMoveTick.TicksSince(move.StartMoveTick);
        return done >= all ? 1 : MathF.Max(0, (float)done / all);
    }

    static RigidTransform PoseAt(
        in MovingPlatformForceMovement move,
        in MovingPlatformWaypointData target,
        float progress
    ) =>
        progress >= 1
            ? new RigidTransform(target.Rotation, target.Position)
            : new RigidTransform(
                Rotations.Slerp(move.StartRotation, target.Rotation, progress),
                Vector3.Lerp(move.StartPosition, target.Position, progress)
            );

    void SetReachPointState(
        float unlerp,
        ref Platform movingPlatform,
        in WorldContext worldContext,
        in MovingPlatformWaypointData waypoint,
        out bool hasEffect,
        CommandBuffer ecb,
        Entity entity
    )
    {
        hasEffect = false;
        if (unlerp < 1)
            return;

        if (World.HasAuthority)
            ecb.Destroy(entity);
        hasEffect = !waypoint.Effect.PresetId.IsEmpty;

        // One that was stopped before it was sent stays so, at its new place.
        if (movingPlatform.DisableAutomovement || movingPlatform.PauseMoveTick.IsValid)
            movingPlatform.PauseMoveTick = worldContext.CurrentTick;
        movingPlatform.WaypointIndex = waypoint.IndexWithoutWait;
        movingPlatform.StartMoveTick = worldContext.CurrentTick.Add(-(int)waypoint.Tick.Index);
        movingPlatform.IsForceMovingByAction = false;
        movingPlatform.IsWaiting = movingPlatform.ReachePointInThisFrame = true;
    }
}
