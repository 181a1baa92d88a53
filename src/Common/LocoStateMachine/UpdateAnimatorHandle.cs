using static Pexa.Common.LocoStateMachine.AnimatorParameterLocoProcessor;

namespace Pexa.Common.LocoStateMachine;

/// <summary>Makes animators follow a machine: a state's parameters are set when it is entered, its lasting flags
/// cleared when it is left, and those with a lifetime cleared when that is over.</summary>
public static class UpdateAnimatorHandle
{
    /// <summary>To be called once a tick, after the machine's own.</summary>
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
