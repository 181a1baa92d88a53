using Engine.Character;

namespace Pexa.Common.LocoStateMachine.Conditions;

/// <summary>The condition type that applies as long as none has been chosen.</summary>
public struct Missing : ICondition<Missing>
{
    public static bool Check(in ConditionValue value, in WorldContext world) => false;
}

public struct AlwaysTrue : ICondition<AlwaysTrue>
{
    public static bool Check(in ConditionValue value, in WorldContext world) => true;
}

/// <summary>True at the first check after the state was entered, which is one tick later.</summary>
public struct OneFixedUpdate : ICondition<OneFixedUpdate>
{
    public static bool Check(in ConditionValue value, in WorldContext world) => value.Compare(true);
}

/// <summary>Compares the seconds since the state was entered.</summary>
public struct TimeInState : ICondition<TimeInState, LocoStateMachineComponent>
{
    public static bool Check(in LocoStateMachineComponent machine, in ConditionValue value, in WorldContext world) =>
        world.CurrentTick.IsValid
        && machine.EntryTimeInState.IsValid
        && value.Compare(world.DT * world.CurrentTick.TicksSince(machine.EntryTimeInState));
}

public struct Grounded : IQuestion<Grounded, KinematicCharacterBody>
{
    public static bool Answer(in KinematicCharacterBody body) => body.IsGrounded;
}
