using static Pexa.Common.LocoStateMachine.AnimatorParameterLocoProcessor;

namespace Pexa.Common.LocoStateMachine;

/// <summary>Sets animator parameters by the state of a machine. The parameters of a state are set when it is entered.
/// Flags without a lifetime are cleared when the state is left, those with a lifetime when it is over.</summary>
public static class UpdateAnimatorHandle
{
    /// <summary>Must be called once a tick, after the machine has run.</summary>
    public static void Execute(
        ref LocoStateMachineComponent machine,
        DynamicBuffer<SetAnimationParameter> requests,
        DynamicBuffer<SetPickupAnimationParameter> pickupRequests,
        DynamicBuffer<DelayedAnimatorParam> delayed,
        DynamicBuffer<DelayedPickupAnimatorParam> pickupDelayed,
        in WorldContext world
    )
    {
        var tick = world.CurrentTick;
        if (machine.LastAppliedAnimationState != machine.CurrentState)
        {
            var previous = machine.StateMachine.States[machine.LastAppliedAnimationState];
            var current = machine.GetCurrentState();
            Handle(previous.AnimationParameters, current.AnimationParameters, requests, delayed, tick);
            Handle(
                previous.PickupsAnimationParameters,
                current.PickupsAnimationParameters,
                pickupRequests,
                pickupDelayed,
                tick
            );
            machine.LastAppliedAnimationState = machine.CurrentState;
        }
        ProcessDelayedBuffer(requests, delayed, tick, keepOrder: false);
        ProcessDelayedBuffer(pickupRequests, pickupDelayed, tick, keepOrder: true);
    }
}
