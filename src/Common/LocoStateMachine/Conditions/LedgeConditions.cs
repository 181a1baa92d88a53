/*
 * Conditions about pulling up, grabbing ledges and the obstacles nearby. Most only pass on results
 * that PullUpCheckerComponent already holds, so they are as recent as its last update. Flags go
 * through IQuestion and distances or heights through IMeasure, which compare them with the
 * authored value.
 */
namespace Pexa.Common.LocoStateMachine.Conditions;

public struct PullUpIsPossible : IQuestion<PullUpIsPossible, PullUpCheckerComponent>
{
    public static bool Answer(in PullUpCheckerComponent ledge) => ledge.PullUpPossible;
}

public struct LedgeGrabIsPossible : IQuestion<LedgeGrabIsPossible, PullUpCheckerComponent>
{
    public static bool Answer(in PullUpCheckerComponent ledge) => ledge.LedgeGrabPossible;
}

/// <summary>
/// The height is compared even when PullUpPossible is false, so combine it with PullUpIsPossible
/// where that matters.
/// </summary>
public struct PullUpHeight : IMeasure<PullUpHeight, PullUpCheckerComponent>
{
    public static float Measure(in PullUpCheckerComponent ledge) => ledge.PullUpHeight;
}

public struct DistanceToObstacle : IMeasure<DistanceToObstacle, PullUpCheckerComponent>
{
    public static float Measure(in PullUpCheckerComponent ledge) => ledge.DistanceToObstacle;
}

public struct DistanceToFloorBreak : IMeasure<DistanceToFloorBreak, PullUpCheckerComponent>
{
    public static float Measure(in PullUpCheckerComponent ledge) => ledge.DistanceToFloorBreak;
}

public struct FloorBreakHeight : IMeasure<FloorBreakHeight, PullUpCheckerComponent>
{
    public static float Measure(in PullUpCheckerComponent ledge) => ledge.FloorBreakHeight;
}

public struct PullUpCompleted : IQuestion<PullUpCompleted, PullUpComponent>
{
    public static bool Answer(in PullUpComponent pullUp) => pullUp.PullUpCompleted;
}

/// <summary>Never true: attacks don't lead into getting up.</summary>
public struct HasGetUpTransitionAfterFrameData : ICondition<HasGetUpTransitionAfterFrameData>
{
    /// <summary>
    /// Unlike Missing, this compares false with the authored value, so a condition that asks for
    /// false can pass.
    /// </summary>
    public static bool Check(in ConditionValue value, in WorldContext world) => value.Compare(false);
}
