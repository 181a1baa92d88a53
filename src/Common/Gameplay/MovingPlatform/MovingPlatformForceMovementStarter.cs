/*
 * Carries out requests to send a platform to one waypoint, either at once or over time. OnUpdate
 * drops a request whose target has no platform, whose waypoint isn't in the timetable, or which a
 * later request replaces, and ends moves already under way for the same target. Then Teleport
 * shifts the platform's clock to the waypoint, or CalculateEndTick fills a
 * MovingPlatformForceMovement on a new entity made from the singleton's template. Changes go
 * through one command buffer, so nothing in the loop sees the effect of an earlier request.
 */
using Platform = Pexa.Common.MovingPlatform.MovingPlatform;

namespace Pexa.Common.Gameplay.MovingPlatform;

/// <summary>Starts to move platforms to a waypoint, or teleports them there, as state machines asked in this
/// tick.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<AfterLocoStateMachineCommandBufferSystem>]
public sealed class MovingPlatformForceMovementStarter : SystemBase
{
    Query _requests = null!,
        _moves = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<MovingPlarformSingleton>();
        Require(_requests = Query<MovingPlatformForceMovementRequest>(), nameof(MovingPlatformForceMovementRequest));
        // Not passed to Require, as the system must also run when no forced move is under way.
        _moves = Query<MovingPlatformForceMovement>();
    }

    protected override void OnUpdate()
    {
        ref readonly var world = ref World.Singleton<WorldContext>();
        var template = World.Singleton<MovingPlarformSingleton>().Entity;
        var commands = World.Commands<EndPredictedFixedStepSimulationCommandBufferSystem>();
        foreach (var row in _requests)
        {
            // Destroyed ahead of the checks, so that a request that fails one of them isn't tried
            // again in the next tick.
            commands.Destroy(row.Entity);
            var request = row.Get<MovingPlatformForceMovementRequest>();
            if (!World.TryGet(request.TargetEntity, out Platform platform))
                continue;
            var index = GetIndexInBlobArray(request, platform);
            if (index < 0 || IsReplaced(row.Entity, request.TargetEntity))
                continue;

            // A new order replaces the present one.
            foreach (var move in _moves)
                if (move.Get<MovingPlatformForceMovement>().TargetEntity == request.TargetEntity)
                    commands.Destroy(move.Entity);
            ref readonly var waypoint = ref platform.Timetable[index];
            var transform = World.Get<LocalTransform>(request.TargetEntity);
            if (request.Teleport)
            {
                transform.Position = waypoint.Position;
                transform.Rotation = waypoint.Rotation;
                commands.Set(request.TargetEntity, transform);
                Teleport(ref platform, waypoint, transform, world);
            }
            else
            {
                // While IsForceMovingByAction is set, MovingPlatformSystem skips the platform, so
                // timetable and forced move don't both write its pose. An index of -1 means that
                // it is at no waypoint.
                platform.WaypointIndex = -1;
                platform.IsForceMovingByAction = true;
                platform.IsWaiting = platform.ReachePointInThisFrame = false;
                commands.Add(
                    commands.Instantiate(template),
                    CalculateEndTick(request, waypoint, transform, world, platform)
                );
            }
            // The platform was read as a copy, so the changes of both branches reach the entity
            // only through this command.
            commands.Set(request.TargetEntity, platform);
        }
    }

    /// <summary>Whether a later request of this tick is for the same platform.</summary>
    bool IsReplaced(Entity request, Entity platform)
    {
        // Ends as the last request in query order for this platform. With requests A and B for one
        // platform, A finds B and is replaced, while B finds itself and is carried out.
        var last = request;
        foreach (var row in _requests)
            if (row.Get<MovingPlatformForceMovementRequest>().TargetEntity == platform)
                last = row.Entity;
        return last != request;
    }

    static void Teleport(
        ref Platform platform,
        in MovingPlatformWaypointData waypoint,
        in LocalTransform transform,
        in WorldContext world
    )
    {
        platform.isTeleporting = true;
        platform.IsForceMovingByAction = platform.IsWaiting = platform.ReachePointInThisFrame = false;
        // Sets the start so that the platform's elapsed time is one tick past the waypoint's
        // entry. At tick 1000 with an entry at tick 120, the start is 879 and 121 ticks have
        // passed.
        platform.StartMoveTick = world.CurrentTick.Add(-(int)waypoint.Tick.Index - 1);
        platform.WaypointIndex = waypoint.IndexWithoutWait;
        // Both poses get the new place, so the jump doesn't count as a movement that would carry
        // characters along.
        platform.CurrentFixedRateTransform = platform.PreviousFixedRateTransform = transform.Rigid;

        // A paused platform continues from here when it is started.
        if (platform.PauseMoveTick.IsValid)
            platform.PauseMoveTick = world.CurrentTick;
    }

    /// <summary>
    /// Builds the move from the platform's present pose to the waypoint. The index isn't checked
    /// here: a waypoint that is missing from the timetable gives IndexInBlobArray -1, which
    /// OnUpdate rules out beforehand.
    /// </summary>
    public static MovingPlatformForceMovement CalculateEndTick(
        in MovingPlatformForceMovementRequest request,
        in MovingPlatformWaypointData waypoint,
        in LocalTransform localTransform,
        in WorldContext worldContext,
        in Platform movingPlatform
    )
    {
        // The distance sets the duration, and the rotation does so only if both positions are
        // exactly equal. At speed 2, a way of 6 takes 3 seconds, which is 180 ticks at a rate of
        // 60. A speed of zero gives no usable number here, but then the result isn't used.
        var seconds =
            waypoint.Position != localTransform.Position
                ? Vector3.Distance(waypoint.Position, localTransform.Position) / request.Speed
                : GetCurrentRotationDuration(localTransform.Rotation, waypoint.Rotation, request.Speed);

        // Without a speed, the platform arrives at once.
        var ticks = request.Speed > 0 ? MathF.Ceiling(seconds * worldContext.SimulationTickRate).TruncToInt() : 0;
        return new MovingPlatformForceMovement
        {
            IndexInBlobArray = GetIndexInBlobArray(request, movingPlatform),
            TargetEntity = request.TargetEntity,
            StartMoveTick = worldContext.CurrentTick,
            EndMoveTick = worldContext.CurrentTick.Add(Math.Max(0, ticks)),
            StartPosition = localTransform.Position,
            StartRotation = localTransform.Rotation,
        };
    }

    /// <summary>Returns the seconds that the largest of the three Euler rotations takes. Each is taken in the positive
    /// direction.</summary>
    public static float GetCurrentRotationDuration(Quaternion start, Quaternion end, float speed)
    {
        var turns =
            EngineMathExtensions.ToEuler(start, RotationOrder.ZXY)
            - EngineMathExtensions.ToEuler(end, RotationOrder.ZXY);
        // The slowest axis decides. Turns of 90, 30 and 0 degrees at speed 45 take 2 seconds.
        return MathF.Max(Turn(turns.X), MathF.Max(Turn(turns.Y), Turn(turns.Z))) / speed;

        // Equal angles can differ by a rounding error, which must not count as a full turn.
        static float Turn(float degrees)
        {
            var turn = Rotations.Positive(degrees);
            return turn < 359.99f ? turn : 0;
        }
    }

    /// <summary>Returns the index of a waypoint's first entry in the timetable, or -1.</summary>
    public static int GetIndexInBlobArray(in MovingPlatformForceMovementRequest request, in Platform platform)
    {
        // The request counts waypoints without waits, while a stop takes up two entries. If the
        // entries have the indices 0, 1, 1, 2, a request for 2 returns 3.
        var entries = platform.Timetable;
        for (var i = 0; i < entries.Length; i++)
            if (entries[i].IndexWithoutWait == request.WaipointIndex)
                return i;
        return -1;
    }
}
