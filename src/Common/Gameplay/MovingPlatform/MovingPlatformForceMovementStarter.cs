using Platform = Pexa.Common.MovingPlatform.MovingPlatform;

namespace Pexa.Common.Gameplay.MovingPlatform;

/// <summary>Sends platforms to a waypoint, or puts them there, as machines asked in this tick.</summary>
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
        _moves = Query<MovingPlatformForceMovement>();
    }

    protected override void OnUpdate()
    {
        ref readonly var world = ref World.Singleton<WorldContext>();
        var template = World.Singleton<MovingPlarformSingleton>().Entity;
        var commands = World.Commands<EndPredictedFixedStepSimulationCommandBufferSystem>();
        foreach (var row in _requests)
        {
            commands.Destroy(row.Entity);
            var request = row.Get<MovingPlatformForceMovementRequest>();
            if (!World.TryGet(request.TargetEntity, out Platform platform))
                continue;
            var index = GetIndexInBlobArray(request, platform);
            if (index < 0 || IsOverruled(row.Entity, request.TargetEntity))
                continue;

            // The latest order counts.
            foreach (var move in _moves)
                if (move.Get<MovingPlatformForceMovement>().TargetEntity == request.TargetEntity)
                    commands.Destroy(move.Entity);
            ref readonly var waypoint = ref platform.Timetable[index];
            var place = World.Get<LocalTransform>(request.TargetEntity);
            if (request.Teleport)
            {
                place.Position = waypoint.Position;
                place.Rotation = waypoint.Rotation;
                commands.Set(request.TargetEntity, place);
                Teleport(ref platform, waypoint, place, world);
            }
            else
            {
                platform.WaypointIndex = -1;
                platform.IsForceMovingByAction = true;
                platform.IsWaiting = platform.ReachePointInThisFrame = false;
                commands.Add(
                    commands.Instantiate(template),
                    CalculateEndTick(request, waypoint, place, world, platform)
                );
            }
            commands.Set(request.TargetEntity, platform);
        }
    }

    /// <summary>Whether a later order of this tick is for the same platform.</summary>
    bool IsOverruled(Entity order, Entity platform)
    {
        var last = order;
        foreach (var row in _requests)
            if (row.Get<MovingPlatformForceMovementRequest>().TargetEntity == platform)
                last = row.Entity;
        return last != order;
    }

    static void Teleport(
        ref Platform platform,
        in MovingPlatformWaypointData waypoint,
        in LocalTransform place,
        in WorldContext world
    )
    {
        platform.isTeleporting = true;
        platform.IsForceMovingByAction = platform.IsWaiting = platform.ReachePointInThisFrame = false;
        platform.StartMoveTick = world.CurrentTick.Add(-(int)waypoint.Tick.Index - 1);
        platform.WaypointIndex = waypoint.IndexWithoutWait;
        platform.CurrentFixedRateTransform = platform.PreviousFixedRateTransform = place.Rigid;

        // One that stands goes on from here when it is started.
        if (platform.PauseMoveTick.IsValid)
            platform.PauseMoveTick = world.CurrentTick;
    }

    public static MovingPlatformForceMovement CalculateEndTick(
        in MovingPlatformForceMovementRequest request,
        in MovingPlatformWaypointData waypoint,
        in LocalTransform localTransform,
        in WorldContext worldContext,
        in Platform movingPlatform
    )
    {
        var seconds =
            waypoint.Position != localTransform.Position
                ? Vector3.Distance(waypoint.Position, localTransform.Position) / request.Speed
                : GetCurrentRotationDuration(localTransform.Rotation, waypoint.Rotation, request.Speed);

        // Without a speed it is there at once.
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

    /// <summary>Seconds for the largest of the three turns, each taken the positive way round.</summary>
    public static float GetCurrentRotationDuration(Quaternion start, Quaternion end, float speed)
    {
        var turns =
            EngineMathExtensions.ToEuler(start, RotationOrder.ZXY)
            - EngineMathExtensions.ToEuler(end, RotationOrder.ZXY);
        return MathF.Max(Turn(turns.X), MathF.Max(Turn(turns.Y), Turn(turns.Z))) / speed;

        // Angles that are alike differ by a rounding error, which is no way all round.
        static float Turn(float degrees) => Rotations.Positive(degrees) is < 359.99f and var turn ? turn : 0;
    }

    /// <summary>The first entry of a waypoint, or -1.</summary>
    public static int GetIndexInBlobArray(in MovingPlatformForceMovementRequest request, in Platform platform)
    {
        var entries = platform.Timetable;
        for (var i = 0; i < entries.Length; i++)
            if (entries[i].IndexWithoutWait == request.WaipointIndex)
                return i;
        return -1;
    }
}
