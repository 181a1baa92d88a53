using Engine.Animation;
using Engine.Entities;
using Engine.Netcode;
using Pexa.Common.Animation;

namespace Pexa.Common.LocoStateMachine;

/// <summary>Makes animators follow a machine: a state's parameters are set when it is entered, its lasting flags
/// cleared when it is left, and those with a lifetime cleared when that is over.</summary>
public static class AnimatorParameterLocoProcessor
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

    static void Handle<TRequest, TDelayed>(
        AnimationParameter[] previous,
        AnimationParameter[] current,
        DynamicBuffer<TRequest> requests,
        DynamicBuffer<TDelayed> delayed,
        NetworkTick tick
    )
        where TRequest : struct, ISetAnimationParameter
        where TDelayed : struct, IDelayedAnimatorParam
    {
        foreach (ref readonly var left in previous.AsSpan())
            if (left is { Type: ParameterType.Bool, HasLifeTime: false })
                requests.SetParameterValue(left.Name, false);

        foreach (ref readonly var entered in current.AsSpan())
        {
            if (entered.Type == ParameterType.Trigger)
            {
                requests.SetTrigger(entered.Name);
                continue;
            }
            requests.SetParameterValue(entered.Name, entered.Value);

            // One reset waits for a parameter at most: setting it again moves the reset, or cancels it.
            var reset = new TDelayed { Hash = entered.Name.Hash, Tick = tick.Add((int)entered.LifeTimeDuration) };
            var found = false;
            for (var i = 0; i < delayed.Length; i++)
            {
                if (delayed[i].Hash != reset.Hash)
                    continue;
                found = true;
                if (entered.HasLifeTime)
                    delayed[i] = reset;
                else
                    delayed.RemoveAt(i--);
            }
            if (entered.HasLifeTime && !found)
                delayed.Add(reset);
        }
    }

    static void ProcessDelayedBuffer<TRequest, TDelayed>(
        DynamicBuffer<TRequest> requests,
        DynamicBuffer<TDelayed> delayed,
        NetworkTick tick,
        bool keepOrder
    )
        where TRequest : struct, ISetAnimationParameter
        where TDelayed : struct, IDelayedAnimatorParam
    {
        for (var i = 0; i < delayed.Length; )
        {
            if (delayed[i].Tick.IsNewerThan(tick))
            {
                i++;
                continue;
            }
            requests.SetParameterValue(new ParameterKey(delayed[i].Hash), 0);
            if (keepOrder)
                delayed.RemoveAt(i);
            else
                delayed.RemoveAtSwapBack(i);
        }
    }
}
