/*
 * Fills `SplineInfoComponent` for characters off a spline by comparing their position with every
 * spline in the query. `OnUpdate` resets the component and calls `UpdateNearest` for one spline
 * after another; the component itself holds the best candidate between those calls. Afterwards the
 * capped distance is stored and, unless a warp is in progress, the warp target is set to the point
 * found. `CharacterSplineMovingSystem` reads the same component once the ride has begun.
 */
namespace Pexa.Common.Gameplay.Splines.Systems;

/// <summary>Finds the nearest spline for each character who is not riding one, and the direction in which a ride would
/// go.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<CharacterLocomotionSystem>]
[Before<LocoStateMachineSystem>]
[Before<CharacterLocoStateMachineSystem>]
public sealed class CharacterSplineDetectionSystem : SystemBase
{
    Query _splines = null!,
        _characters = null!;

    protected override void OnCreate()
    {
        Require<ConstantSingleton>();
        Require(_splines = Query().All<SplineComponent, SplineBlobAssetComponent>(), "a spline");
        Require(
            _characters = Query()
                .All<SplineInfoComponent, LocalTransform, WarpComponent, LocoStateMachineComponent>()
                .Simulated(),
            "a character"
        );
    }

    protected override void OnUpdate()
    {
        var maxDistance = World.Singleton<ConstantSingleton>().MaxDispanceToSpline;
        foreach (var row in _characters)
        {
            ref var found = ref row.Get<SplineInfoComponent>();
            // A rider's spline, start time and direction must stay as they were at the start,
            // since the position of the ride is calculated from them.
            if (found.OnSpline)
                continue;
            ref readonly var transform = ref row.Get<LocalTransform>();
            found.Reset();
            // Starting at the limit caps the result: with a limit of 5 and splines at 8 and 12,
            // `nearest` stays 5.
            var nearest = maxDistance;
            foreach (var spline in _splines)
                nearest = MathF.Min(
                    nearest,
                    UpdateNearest(
                        ref found,
                        spline.Entity,
                        spline.Get<SplineComponent>().Spline,
                        spline.Get<SplineBlobAssetComponent>(),
                        transform
                    )
                );
            // This must wait until the loop ends, because `UpdateNearest` compares each spline
            // with the uncapped distance in this field.
            found.DistanceToClosedSpline = nearest;

            // While the character is being pulled to a spline, the target stays.
            if (row.Get<LocoStateMachineComponent>().IsEnabled(LocoFeatureMask.Warp))
                continue;
            ref var warp = ref row.Get<WarpComponent>();
            // The destination is an offset from the character, not a position in the world.
            warp.WarpDestination = found.PositionOnSpline - transform.Position;
            warp.WarpCurrentMovement = Vector3.Zero;
        }
    }

    /// <summary>Stores a spline in `found` unless the one there is nearer, and returns the spline's distance.</summary>
    static float UpdateNearest(
        ref SplineInfoComponent found,
        Entity entity,
        Engine.Splines.Spline spline,
        in SplineBlobAssetComponent settings,
        in LocalTransform transform
    )
    {
        var distance = spline.Nearest(transform.Position, out var point, out var time);
        time = Math.Clamp(time, 0, 1);
        // With a `StartZone` of 0.1 and an `EndZone` of 0.9, a time of 0.05 is at the start and
        // 0.95 at the end, while exactly 0.1 or 0.9 is in neither zone.
        var atStart = time < settings.StartZone;
        var atEnd = time > settings.EndZone;
        if (settings.StartZoneAttachOnly && !atStart && !atEnd)
            distance = float.MaxValue;
        // On equal distances the spline that comes later in the query replaces the earlier one.
        if (found.DistanceToClosedSpline < distance)
            return distance;

        // A ride from an end zone leads into the spline. Between the zones the side to which the
        // character faces decides, and a right angle (0) counts as forward. `IsOneWay` overrides
        // all of this below.
        var direction =
            atStart ? 1
            : atEnd ? -1
            : Vector3.Dot(spline.Tangent(time), transform.Rotation.Forward());
        found.Spline = entity;
        found.SplineTime = time;
        found.PositionOnSpline = point;
        found.DistanceToClosedSpline = distance;
        found.IsForwardMove = settings.IsOneWay || direction >= 0;
        found.Type = settings.Type;
        found.UpdateTangent = settings.UpdateTangent;
        found.SaveVelocityOnDetachment = settings.SaveVelocityOnDetachment;
        found.UseProjectedSplineTangent = settings.UseProjectedSplineTangent;
        found.DelayBeforeMovement = settings.DelayBeforeMovement;
        return distance;
    }
}
