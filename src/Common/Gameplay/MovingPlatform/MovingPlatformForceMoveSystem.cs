using Platform = Pexa.Common.MovingPlatform.MovingPlatform;

namespace Pexa.Common.Gameplay.MovingPlatform;

/// <summary>Moves the platforms that were sent to a waypoint. On arrival, they continue with their timetable from that
/// waypoint.</summary>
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
                // The platform has arrived, was teleported, or is gone. On a client, the move ends when the server
                // removes it.
                if (World.HasAuthority)
                    commands.Destroy(row.Entity);
                continue;
            }
            ref var platform = ref World.Get<Platform>(move.TargetEntity);
            ref var transform = ref World.Get<LocalTransform>(move.TargetEntity);
            ref readonly var waypoint = ref platform.Timetable[move.IndexInBlobArray];

            platform.PreviousFixedRateTransform = PoseAt(move, waypoint, Progress(move, world.CurrentTick.Add(-1)));
            var progress = Progress(move, world.CurrentTick);
            var pose = platform.CurrentFixedRateTransform = PoseAt(move, waypoint, progress);
            transform.Position = pose.pos;
            transform.Rotation = pose.rot;
            SetReachPointState(progress, ref platform, world, waypoint, out var hasEffect, commands, row.Entity);
            MovingPlatformSystem.MoveChildren(
                World,
                World.TryBuffer<MovingPlatformChilds>(move.TargetEntity),
                transform,
                commands
            );
            if (hasEffect)
                MovingPlatformSystem.PlayEffect(
                    move.TargetEntity,
                    transform,
                    waypoint.Effect,
                    waypoint.SpawnEffectsAsChild,
                    world,
                    commands
                );
        }
    }

    /// <summary>Returns how much of the move is done at a tick, from 0 to 1. A move that takes no time is done at
    /// once.</summary>
    static float Progress(in MovingPlatformForceMovement move, NetworkTick tick)
    {
        var elapsedTicks = tick.TicksSince(move.StartMoveTick);
        var totalTicks = move.EndMoveTick.TicksSince(move.StartMoveTick);
        return elapsedTicks >= totalTicks ? 1 : MathF.Max(0, (float)elapsedTicks / totalTicks);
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
        float progress,
        ref Platform movingPlatform,
        in WorldContext worldContext,
        in MovingPlatformWaypointData waypoint,
        out bool hasEffect,
        CommandBuffer ecb,
        Entity entity
    )
    {
        hasEffect = false;
        if (progress < 1)
            return;

        if (World.HasAuthority)
            ecb.Destroy(entity);
        hasEffect = !waypoint.Effect.PresetId.IsEmpty;

        // A platform that was stopped before it was sent stays stopped at the waypoint.
        if (movingPlatform.DisableAutomovement || movingPlatform.PauseMoveTick.IsValid)
            movingPlatform.PauseMoveTick = worldContext.CurrentTick;
        movingPlatform.WaypointIndex = waypoint.IndexWithoutWait;
        movingPlatform.StartMoveTick = worldContext.CurrentTick.Add(-(int)waypoint.Tick.Index);
        movingPlatform.IsForceMovingByAction = false;
        movingPlatform.IsWaiting = movingPlatform.ReachePointInThisFrame = true;
    }
}
