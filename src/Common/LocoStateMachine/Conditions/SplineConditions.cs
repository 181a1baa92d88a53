/*
 * Conditions about the spline near the character and the end of a ride on it. All read
 * SplineInfoComponent and do no search themselves.
 */
namespace Pexa.Common.LocoStateMachine.Conditions;

public struct HasSplineOnNearDistance : IQuestion<HasSplineOnNearDistance, SplineInfoComponent>
{
    public static bool Answer(in SplineInfoComponent spline) => !spline.Spline.IsNull;
}

/// <summary>
/// The distance is compared without checking that a spline was found; HasSplineOnNearDistance tells
/// that.
/// </summary>
public struct NearestSplineDistance : IMeasure<NearestSplineDistance, SplineInfoComponent>
{
    public static float Measure(in SplineInfoComponent spline) => spline.DistanceToClosedSpline;
}

public struct NearestSplineType : ICondition<NearestSplineType, SplineInfoComponent>
{
    public static bool Check(in SplineInfoComponent spline, in ConditionValue value, in WorldContext world) =>
        value.Compare(spline.Type.EnumValue);
}

public struct SplineMovementFinish : IQuestion<SplineMovementFinish, SplineInfoComponent>
{
    public static bool Answer(in SplineInfoComponent spline) => spline.OnSplineEdge;
}

/// <summary>Compares the seconds since the last ride on a spline. Without a ride, they count from the first
/// tick.</summary>
public struct TimeSinceSplineMovementFinish : ICondition<TimeSinceSplineMovementFinish, SplineInfoComponent>
{
    /// <summary>
    /// The fallback keeps an invalid tick out of SecondsSince. At a DT of 0.02 and tick index 500
    /// it gives 10 seconds.
    /// </summary>
    public static bool Check(in SplineInfoComponent spline, in ConditionValue value, in WorldContext world) =>
        value.Compare(
            spline.EndMovingTick.IsValid ? world.SecondsSince(spline.EndMovingTick) : world.DT * world.CurrentTick.Index
        );
}
