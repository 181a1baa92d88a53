/*
 * Places platforms by their timetable and is the counterpart of forced moves, which it leaves
 * alone. For each platform, OnUpdate either holds it through StayPaused or calls Move, which works
 * out the poses of the last and the present tick, updates the waypoint state, shifts the children
 * and plays an effect if the timetable has one. The two poses are kept in the platform, where
 * their difference serves to carry characters. A platform with DisableAutomovement pauses itself
 * on arrival, until PauseMoveTick is cleared.
 */
using Platform = Pexa.Common.MovingPlatform.MovingPlatform;

namespace Pexa.Common.Gameplay.MovingPlatform;

/// <summary>Moves each platform to its position in this tick, which follows from the platform's timetable.</summary>
[InGroup<BeforePhysicsGroup>]
public sealed class MovingPlatformSystem : SystemBase
{
    Query _platforms = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<LevelMapLoaded>();
        _platforms = Query().All<Platform, LocalTransform, MovingPlatformChilds>().Simulated();
    }

    protected override void OnUpdate()
    {
        ref readonly var world = ref World.Singleton<WorldContext>();
        var commands = World.Commands<AfterFrameDataSystemEcb>();
        foreach (var row in _platforms)
        {
            ref var platform = ref row.Get<Platform>();
            ref var transform = ref row.Get<LocalTransform>();
            // A forced move sets the pose of such a platform, and the timetable would pull it
            // back.
            if (platform.IsForceMovingByAction)
                continue;
            if (platform.PauseMoveTick.IsValid)
                StayPaused(ref platform, ref transform);
            else if (world.CurrentTick.IsValid)
                Move(row, ref platform, ref transform, world, commands);
        }
    }

    static void StayPaused(ref Platform platform, ref LocalTransform transform)
    {
        platform.ReachePointInThisFrame = false;
        // Equal ticks mean that no time had passed when the platform was paused, so it is put at
        // the first entry of its timetable. Paused later, it stays where it is.
        if (platform.PauseMoveTick == platform.StartMoveTick && !platform.Timetable.IsEmpty)
        {
            transform.Position = platform.Timetable[0].Position;
            transform.Rotation = platform.StartRotation;
            platform.CurrentFixedRateTransform = transform.Rigid;
        }
        // Both poses must be equal: characters on the platform move by the difference.
        platform.PreviousFixedRateTransform = platform.CurrentFixedRateTransform;
    }

    void Move(
        in Row row,
        ref Platform platform,
        ref LocalTransform transform,
        in WorldContext world,
        CommandBuffer commands
    )
    {
        var now = world.CurrentTick;
        var before = world.CurrentTick.Add(-1);
        // The stored pose is only the fallback. Where the timetable gives an answer, the previous
        // pose is worked out anew for the tick before, so it doesn't depend on what the last
        // update left behind.
        var previous = platform.CurrentFixedRateTransform;
        if (platform.TryGetPosition(before, out var oldPosition, out _, out _, out _, out _))
            previous.pos = oldPosition;
        if (platform.TryGetRotation(before, world.DT, out var oldRotation))
            previous.rot = oldRotation;
        platform.PreviousFixedRateTransform = previous;

        if (
            platform.TryGetPosition(
                now,
                out var position,
                out var hasEffect,
                out var effect,
                out var asChild,
                out var reached
            )
        )
            transform.Position = position;
        // If the timetable gives no rotation, the transform keeps the one it has; the same holds
        // for the position above.
        if (platform.TryGetRotation(now, world.DT, out var rotation))
            transform.Rotation = rotation;
        platform.CurrentFixedRateTransform = transform.Rigid;
        // Equal poses in two successive ticks mean that the platform stands at a stop.
        SetReachPointState(reached, ref platform, world, position == oldPosition && rotation == oldRotation);
        // Comes after the transform has its new position, from which the children's places follow.
        MoveChildren(World, row.Buffer<MovingPlatformChilds>(), transform, commands);
        if (hasEffect)
            PlayEffect(row.Entity, transform, effect, asChild, world, commands);
    }

    /// <summary>Updates what the platform tells about its waypoint. A stop consists of two equal timetable entries, of
    /// which only the first counts as an arrival.</summary>
    public static void SetReachPointState(
        int reachedPointIndex,
        ref Platform movingPlatform,
        in WorldContext worldContext,
        bool isWaiting
    )
    {
        // Reads IsWaiting as the last tick left it, so it must come before the assignment at the
        // end. During a stop the flag is set, and the second entry of the pair raises no new
        // arrival.
        movingPlatform.ReachePointInThisFrame = reachedPointIndex != -1 && !movingPlatform.IsWaiting;
        if (movingPlatform.ReachePointInThisFrame)
        {
            movingPlatform.WaypointIndex = reachedPointIndex;
            // The platform pauses itself without setting PausedByLocoStateMachine. By this,
            // MovingPlatformPauseSystem.Start tells such a stop from a requested one.
            if (movingPlatform.DisableAutomovement)
                movingPlatform.PauseMoveTick = worldContext.CurrentTick;
        }
        movingPlatform.IsWaiting = isWaiting;
    }

    /// <summary>Moves whatever lies on the platform along with it, and forgets what no longer exists.</summary>
    internal static void MoveChildren(
        World world,
        DynamicBuffer<MovingPlatformChilds> children,
        in LocalTransform transform,
        CommandBuffer commands
    )
    {
        // The index advances only past entries that stay. After a removal, the next child has
        // moved to the same index and would otherwise be skipped.
        for (var i = 0; i < children.Length; )
        {
            var child = children[i];
            if (!world.Exists(child.Entity))
            {
                children.RemoveAt(i);
                continue;
            }
            i++;
            // The offset is added without being turned, and the child keeps its own rotation. A
            // platform at (10, 0, 0) puts a child with offset (0, 1, 0) at (10, 1, 0), whichever
            // way it faces.
            if (world.TryGet(child.Entity, out LocalTransform childTransform))
                commands.Set(child.Entity, childTransform with { Position = transform.Position + child.Offset });
        }
    }

    internal static void PlayEffect(
        Entity platform,
        in LocalTransform transform,
        in ImpactEffectActionPreset effect,
        bool asChild,
        in WorldContext world,
        CommandBuffer commands
    ) =>
        commands.Create(
            effect.At(transform) with
            {
                Target = platform,
                Start = world.CurrentTick,
                SpawnEffectsAsChild = asChild,
            }
        );
}
