using Platform = Pexa.Common.MovingPlatform.MovingPlatform;

namespace Pexa.Common.Gameplay.MovingPlatform;

/// <summary>Puts each platform where its timetable has it in this tick.</summary>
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
            ref var place = ref row.Get<LocalTransform>();
            if (platform.IsForceMovingByAction)
                continue;
            if (platform.PauseMoveTick.IsValid)
                Stand(ref platform, ref place);
            else if (world.CurrentTick.IsValid)
                Move(row, ref platform, ref place, world, commands);
        }
    }

    static void Stand(ref Platform platform, ref LocalTransform place)
    {
        platform.ReachePointInThisFrame = false;
        if (platform.PauseMoveTick == platform.StartMoveTick && !platform.Timetable.IsEmpty)
        {
            place.Position = platform.Timetable[0].Position;
            place.Rotation = platform.StartRotation;
            platform.CurrentFixedRateTransform = place.Rigid;
        }
        // While both poses differ, whoever stands on it is carried on.
        platform.PreviousFixedRateTransform = platform.CurrentFixedRateTransform;
    }

    void Move(
        in Row row,
        ref Platform platform,
        ref LocalTransform place,
        in WorldContext world,
        CommandBuffer commands
    )
    {
        var now = world.CurrentTick;
        var before = world.CurrentTick.Add(-1);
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
            place.Position = position;
        if (platform.TryGetRotation(now, world.DT, out var rotation))
            place.Rotation = rotation;
        platform.CurrentFixedRateTransform = place.Rigid;
        SetReachPointState(reached, ref platform, world, position == oldPosition && rotation == oldRotation);
        MoveChildren(World, row.Buffer<MovingPlatformChilds>(), place, commands);
        if (hasEffect)
            PlayEffect(row.Entity, place, effect, asChild, world, commands);
    }

    /// <summary>A stop is two entries alike: only the first of them is an arrival.</summary>
    public static void SetReachPointState(
        int reachedPointIndex,
        ref Platform movingPlatform,
        in WorldContext worldContext,
        bool isWaiting
    )
    {
        movingPlatform.ReachePointInThisFrame = reachedPointIndex != -1 && !movingPlatform.IsWaiting;
        if (movingPlatform.ReachePointInThisFrame)
        {
            movingPlatform.WaypointIndex = reachedPointIndex;
            if (movingPlatform.DisableAutomovement)
                movingPlatform.PauseMoveTick = worldContext.CurrentTick;
        }
        movingPlatform.IsWaiting = isWaiting;
    }

    /// <summary>Takes along what lies on the platform. Those that are gone are forgotten.</summary>
    internal static void MoveChildren(
        World world,
        DynamicBuffer<MovingPlatformChilds> children,
        in LocalTransform place,
        CommandBuffer commands
    )
    {
        for (var i = 0; i < children.Length; )
        {
            var child = children[i];
            if (!world.Exists(child.Entity))
            {
                children.RemoveAt(i);
                continue;
            }
            i++;
            if (world.TryGet(child.Entity, out LocalTransform own))
                commands.Set(child.Entity, own with { Position = place.Position + child.Offset });
        }
    }

    internal static void PlayEffect(
        Entity platform,
        in LocalTransform place,
        in ImpactEffectActionPreset effect,
        bool asChild,
        in WorldContext world,
        CommandBuffer commands
    ) =>
        commands.Create(
            effect.At(place) with
            {
                Target = platform,
                Start = world.CurrentTick,
                SpawnEffectsAsChild = asChild,
            }
        );
}
