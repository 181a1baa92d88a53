using System.Runtime.CompilerServices;

namespace Pexa.Common.LocoStateMachine;

/// <summary>The present state of an entity's machine. If the entry tick is invalid, the machine hasn't started yet: the
/// next tick puts it into its default state.</summary>
[Sync]
public struct LocoStateMachineComponent(LocoStateMachine machine) : IComponent
{
    /// <summary>Set by a transition that leads back to the same state; cleared by the locomotion processors.</summary>
    [Sync]
    public bool TransitionToTheSameState;

    [Sync]
    public ushort CurrentState;

    /// <summary>The state at the beginning of the latest tick.</summary>
    [Sync]
    public ushort StateOnPreviousTick;

    [Sync]
    public NetworkTick EntryTimeInState;

    [Sync]
    public ushort LastAppliedAnimationState;
    public LocoStateMachine StateMachine = machine;

    [Sync(Off = true)]
    public FixedString128 LastTransitionName;
    ushort _prevState;

    public readonly string CurrentStateName => StateMachine.States[CurrentState].Name.Text;
    public readonly string PrevStateName => StateMachine.States[_prevState].Name.Text;

    /// <summary>Applies the state's animation parameters again, for a new animator that doesn't have them
    /// yet.</summary>
    public void RepeatAnimation() =>
        LastAppliedAnimationState = (ushort)(CurrentState == 0 ? StateMachine.States.Length - 1 : 0);

    public readonly bool TryGetViewSlotIndex(uint hash, out int index) =>
        StateMachine.ViewSlotsKeyToIndexMap.TryGetValue(hash, out index);

    public readonly bool TryGetVarSlotIndex(uint hash, out int index) =>
        StateMachine.VarSlotsKeyToIndexMap.TryGetValue(hash, out index);

    public readonly bool TryGetTimerSlotIndex(uint hash, out int index) =>
        StateMachine.TimerSlotsKeyToIndexMap.TryGetValue(hash, out index);

    /// <summary>Returns the preset of a feature in the current state. If there is none, it is a null reference
    /// (<see cref="Unsafe.IsNullRef{T}"/>).</summary>
    public readonly ref readonly T Preset<T>(LocoFeatureMask feature)
        where T : struct => ref StateMachine.Presets.Find<T>(new PresetKey(CurrentState, (long)feature));

    public void SetCurrentState(ushort state, NetworkTick tick)
    {
        _prevState = CurrentState;
        CurrentState = state;
        EntryTimeInState = tick;
    }

    public void ToStateFromTransition(LocoTransition transition, NetworkTick tick)
    {
        SetCurrentState(transition.To, tick);
        LastTransitionName = transition.Name;
    }
}

public static class LocoStateMachineExt
{
    public static LocoState GetCurrentState(this in LocoStateMachineComponent machine) =>
        machine.StateMachine.States[machine.CurrentState];

    /// <summary>Whether all of these features are enabled in the current state.</summary>
    public static bool IsEnabled(this in LocoStateMachineComponent machine, LocoFeatureMask mask) =>
        (machine.GetCurrentState().ProcessorMask & mask) == mask;

    // The next three methods say what the latest tick did to features. A new state starts all of its features, even
    // those that were enabled before.
    public static bool IsStart(this in LocoStateMachineComponent machine, LocoFeatureMask mask) =>
        machine.StateOnPreviousTick != machine.CurrentState && machine.IsEnabled(mask);

    public static bool IsFinish(this in LocoStateMachineComponent machine, LocoFeatureMask mask) =>
        machine.StateOnPreviousTick != machine.CurrentState
        && (machine.StateMachine.States[machine.StateOnPreviousTick].ProcessorMask & mask) == mask;

    public static bool IsRestart(this in LocoStateMachineComponent machine, LocoFeatureMask mask) =>
        machine.StateOnPreviousTick == machine.CurrentState
        && machine.TransitionToTheSameState
        && machine.IsEnabled(mask);
}
