/*
 * Conditions that let a state machine react to hit reactions, hit stops, hitmarks and collision
 * impacts. Each hands a flag, an enum value or a speed from its component to the authored
 * comparison, and changes nothing. Those that depend on time work it out afresh from stored ticks
 * and world.CurrentTick. Evaluate requires the components before it calls Check or Answer, so on
 * an entity that lacks one the condition is false, even if the authored value asks for false.
 */
namespace Pexa.Common.LocoStateMachine.Conditions;

/// <summary>
/// Holds from the begin tick onward, not just in that tick, for as long as the component has
/// reaction data. With begin tick 100 the inner test is false at 99, true at 100 and still true at
/// 130.
/// </summary>
public struct HitReactionFromEnemyBegin : ICondition<HitReactionFromEnemyBegin, HitReactionComponent>
{
    public static bool Check(in HitReactionComponent hit, in ConditionValue value, in WorldContext world) =>
        value.Compare(!hit.FromTeammate && hit.HasBegun(world.CurrentTick));
}

public struct HitReactionFromTeammateBegin : ICondition<HitReactionFromTeammateBegin, HitReactionComponent>
{
    public static bool Check(in HitReactionComponent hit, in ConditionValue value, in WorldContext world) =>
        value.Compare(hit.FromTeammate && hit.HasBegun(world.CurrentTick));
}

/// <summary>
/// The finish tick itself counts as the end: with finish tick 120 the inner test is false at 119
/// and true at 120. An invalid finish tick means not ended.
/// </summary>
public struct HitReactionEnd : ICondition<HitReactionEnd, HitReactionComponent>
{
    public static bool Check(in HitReactionComponent hit, in ConditionValue value, in WorldContext world) =>
        value.Compare(hit.HitReactionFinishTick.IsValid && !hit.HitReactionFinishTick.IsNewerThan(world.CurrentTick));
}

// The next three conditions are about the last hit, however long ago it was.

public struct HitReactionFromAttackType : ICondition<HitReactionFromAttackType, HitReactionComponent>
{
    public static bool Check(in HitReactionComponent hit, in ConditionValue value, in WorldContext world) =>
        value.Compare(hit.HitReactionFromAttackType.EnumValue);
}

public struct HitReactionFromAttackWithPriority : ICondition<HitReactionFromAttackWithPriority, HitReactionComponent>
{
    public static bool Check(in HitReactionComponent hit, in ConditionValue value, in WorldContext world) =>
        value.Compare(hit.HitReactionFromAttackWithPriority.EnumValue);
}

public struct HitReactionType : ICondition<HitReactionType, HitReactionComponent>
{
    public static bool Check(in HitReactionComponent hit, in ConditionValue value, in WorldContext world) =>
        value.Compare(hit.HitReactionType.EnumValue);
}

public struct HitStopIsActive : ICondition<HitStopIsActive, CharacterHitStopComponent>
{
    public static bool Check(in CharacterHitStopComponent stop, in ConditionValue value, in WorldContext world) =>
        value.Compare(stop.HasHitStop(world.CurrentTick));
}

public struct HitStopIsPlaying : ICondition<HitStopIsPlaying, CharacterHitStopComponent>
{
    public static bool Check(in CharacterHitStopComponent stop, in ConditionValue value, in WorldContext world) =>
        value.Compare(stop.TimeToPlayHitStop(world.CurrentTick));
}

/// <summary>
/// Exact equality, so a check made one tick after the hit no longer sees it.
/// </summary>
public struct HasHitInCurrentTick : ICondition<HasHitInCurrentTick, HitmarkHolder>
{
    public static bool Check(in HitmarkHolder mark, in ConditionValue value, in WorldContext world) =>
        value.Compare(mark.HitTick == world.CurrentTick);
}

/// <summary>Compares the speed of the hardest impact since the level was reset.</summary>
public struct CollisionHitSpeed
    : ICondition<CollisionHitSpeed, LocoStateMachineComponent, CollisionHitData.CollisionHitData>
{
    /// <summary>
    /// The machine component isn't read, but it must be on the entity for the condition to hold.
    /// </summary>
    public static bool Check(
        in LocoStateMachineComponent _,
        in CollisionHitData.CollisionHitData crash,
        in ConditionValue value,
        in WorldContext world
    ) => value.Compare(crash.LastMaxVelocity);
}

public struct CollisionKnockout : IQuestion<CollisionKnockout, CollisionHitData.CollisionHitData>
{
    public static bool Answer(in CollisionHitData.CollisionHitData crash) => crash.InKnockout;
}

static class HitReactionTimes
{
    /// <summary>
    /// The difference is signed, so a reaction that is due later hasn't begun: begin tick 105 at
    /// tick 100 gives -5.
    /// </summary>
    public static bool HasBegun(this in HitReactionComponent hit, NetworkTick now) =>
        hit.HasHitReactionData && now.TicksSince(hit.HitReactionBeginTick) >= 0;
}
