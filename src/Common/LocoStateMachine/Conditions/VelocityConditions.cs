/*
 * Conditions about how fast the character moves, how hard it lands and when it is expected to
 * land. They read the character's body, its hits or the landing prediction, and compare with the
 * authored value.
 */
using Engine.Character;

namespace Pexa.Common.LocoStateMachine.Conditions;

// All speeds are relative to the platform under the character.

public struct VelocityHorizontal : ICondition<VelocityHorizontal, KinematicCharacterBody>
{
    /// <summary>
    /// CompareSq takes the squared speed, which saves a square root: 3 and 4 along the two
    /// horizontal axes give 25, for a speed of 5.
    /// </summary>
    public static bool Check(in KinematicCharacterBody body, in ConditionValue value, in WorldContext world) =>
        value.CompareSq(body.RelativeVelocity.Horizontal().LengthSquared());
}

public struct VelocityMagnitude : ICondition<VelocityMagnitude, KinematicCharacterBody>
{
    public static bool Check(in KinematicCharacterBody body, in ConditionValue value, in WorldContext world) =>
        value.CompareSq(body.RelativeVelocity.LengthSquared());
}

public struct VelocityVertical : IMeasure<VelocityVertical, KinematicCharacterBody>
{
    /// <summary>
    /// Signed, so falling is negative, whereas LandingSpeed is positive.
    /// </summary>
    public static float Measure(in KinematicCharacterBody body) => body.RelativeVelocity.Y;
}

/// <summary>Compares the vertical speed of the landing. It is false in all ticks but the one of the
/// touchdown.</summary>
public struct LandingSpeed : ICondition<LandingSpeed, KinematicCharacterBody, DynamicBuffer<CharacterHit>>
{
    /// <summary>
    /// Only the first hit is used. A touchdown without hits counts as speed 0, so a "less"
    /// comparison can still pass.
    /// </summary>
    public static bool Check(
        in KinematicCharacterBody body,
        in DynamicBuffer<CharacterHit> hits,
        in ConditionValue value,
        in WorldContext world
    ) => body.HasBecomeGrounded && value.Compare(hits.IsEmpty ? 0 : MathF.Abs(hits[0].CharacterVelocityBeforeHit.Y));
}

public struct PredictedLandingTime : IMeasure<PredictedLandingTime, LandPredictionComponent>
{
    public static float Measure(in LandPredictionComponent prediction) => prediction.ExpectedTimeToLand;
}
