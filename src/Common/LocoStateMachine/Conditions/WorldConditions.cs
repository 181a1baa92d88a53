/*
 * Supplies the state machine's conditions about the ground, health and hits. The structs hold no
 * data; each has one static method. A measure returns a number to be compared with the authored
 * value, a question returns yes or no, and the plain conditions do the whole check themselves.
 */
using Engine.Character;

namespace Pexa.Common.LocoStateMachine.Conditions;

public struct DistanceToGround : IMeasure<DistanceToGround, DistanceToGroundComponent>
{
    public static float Measure(in DistanceToGroundComponent ground) => ground.DistanceToGround;
}

public struct GroundSlope : IMeasure<GroundSlope, CharacterGroundData>
{
    public static float Measure(in CharacterGroundData ground) => ground.GroundAngle;
}

public struct GroundSlopeInCharacterDirection : IMeasure<GroundSlopeInCharacterDirection, CharacterGroundData>
{
    public static float Measure(in CharacterGroundData ground) => ground.GroundSlopeInCharacterDirection;
}

/// <summary>Compares the tags of the surface under the character. "Equal" requires all tags of the value.</summary>
public struct GroundMaterial : ICondition<GroundMaterial, KinematicCharacterBody>
{
    /// <summary>
    /// The tags come from the body's ground hit. They are bits and not a quantity, hence
    /// CompareBitMask in place of Compare.
    /// </summary>
    public static bool Check(in KinematicCharacterBody body, in ConditionValue value, in WorldContext world) =>
        value.CompareBitMask(body.GroundHit.Material.CustomTags);
}

public struct HealthIsOver : IQuestion<HealthIsOver, Health>
{
    /// <summary>
    /// The small threshold makes a remainder of float arithmetic count as nothing: 0.00005 is over,
    /// and so is any negative value, while 0.001 is not.
    /// </summary>
    public static bool Answer(in Health health) => health.Hp < 0.0001f;
}

public struct WasAttackHitEnemy : IQuestion<WasAttackHitEnemy, FrameDataComponent>
{
    public static bool Answer(in FrameDataComponent attack) => attack.AttackHitEnemy;
}

public struct WasCollideWIthRedObject : IQuestion<WasCollideWIthRedObject, RagDollConditionComponent>
{
    public static bool Answer(in RagDollConditionComponent touched) => touched.CollideWithRedObject;
}

/// <summary>Whether the character touched another character. The authored value is ignored.</summary>
public struct HitWithCharacter : ICondition<HitWithCharacter, CharacterWallHitComponent>
{
    /// <summary>
    /// An index of 0 stands for no contact, so an index that is to count as a touch must not be 0.
    /// </summary>
    public static bool Check(in CharacterWallHitComponent touched, in ConditionValue value, in WorldContext world) =>
        touched.BiteIndex != 0;
}

/// <summary>Always true, because there is only one set of rules.</summary>
public struct GameSettings : ICondition<GameSettings>
{
    public static bool Check(in ConditionValue value, in WorldContext world) => true;
}
