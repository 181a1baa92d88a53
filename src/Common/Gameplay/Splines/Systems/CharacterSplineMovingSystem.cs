/*
 * Calculates a rider's place on the spline afresh in each tick from the values stored at the start
 * of the ride, so no error adds up and a repeated tick gives the same place. `OnUpdate` looks up
 * the spline and calls `Ride`, which sets position, rotation and `DeltaPosition`. Both report the
 * end of a ride through `OnSplineEdge` and leave `OnSpline` unchanged.
 */
using Engine.Character;
using Engine.Splines;

namespace Pexa.Common.Gameplay.Splines.Systems;

/// <summary>Moves characters along the splines that they ride. The position depends only on the number of ticks since
/// the start.</summary>
[InGroup<CharacterUpdateGroup>]
public sealed class CharacterSplineMovingSystem : SystemBase
{
    Query _characters = null!;

    protected override void OnCreate()
    {
        Require<TickRate>();
        Require<WorldContext>();
        Require(_characters = Query().All<SplineInfoComponent, LocalTransform>().Simulated(), "a character");
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<WorldContext>().CurrentTick;
        var step = World.Singleton<TickRate>().Step;
        foreach (var row in _characters)
        {
            ref var ride = ref row.Get<SplineInfoComponent>();
            if (!ride.OnSpline)
                continue;
            // The length is a divisor in `Ride`, so it must be above zero.
            if (World.TryGet(ride.Spline, out SplineComponent ridden) && ridden.Spline.Length > 0)
                Ride(ref ride, ref row.Get<LocalTransform>(), ridden.Spline, now, step);
            else
                // The spline is gone. Reporting its end makes the state machine leave it.
                ride.OnSplineEdge = true;
        }
    }

    public static void Ride(
        ref SplineInfoComponent ride,
        ref LocalTransform transform,
        Spline spline,
        NetworkTick now,
        float step
    )
    {
        var direction = ride.IsForwardMove ? 1 : -1;
        // Until `StartMovingTick` has passed, the count is 0 and the character waits at its
        // starting time.
        var ticks = now.IsNewerThan(ride.StartMovingTick) ? now.TicksSince(ride.StartMovingTick) : 0;
        // From time 0.25, 100 ticks of 0.02 s at speed 2 on a length of 10 add 0.4 and give 0.65.
        // Backward they give -0.15, which becomes 0.85 on a closed spline and 0 on an open one.
        var time = ride.SplineTime + direction * ticks * step * ride.Speed / spline.Length;
        if (spline.Closed)
            time -= MathF.Floor(time);
        time = Math.Clamp(time, 0, 1);
        // A ride may begin exactly at an end, so a time that still equals the starting time is not
        // an edge.
        if (
            !spline.Closed
            && !EngineMathExtensions.Approximately(time, ride.SplineTime)
            && (time == 0 || EngineMathExtensions.Approximately(time, 1))
        )
            ride.OnSplineEdge = true;

        spline.Evaluate(time, out var point, out var tangent, out var up);
        var position = point + ride.Offset;
        // The difference needs the old position, so it is taken before the transform changes. At
        // an edge the last value is kept.
        if (!ride.OnSplineEdge)
            ride.DeltaPosition = position - transform.Position;
        transform.Position = position;
        if (!ride.UpdateTangent || ride.OnSplineEdge)
            return;

        if (ride.UseProjectedSplineTangent)
        {
            tangent = tangent.Horizontal();
            up = Vector3.UnitY;
        }
        var forward = (tangent * direction).NormalizeOrZero();
        // The cross product is near zero when the tangent is zero or parallel to `up`. No rotation
        // can be built from that, so the old one stays.
        if (Vector3.Cross(up, forward).LengthSquared() > 1e-12f)
            transform.Rotation = Rotations.Look(forward, up);
    }
}
