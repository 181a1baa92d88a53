/*
 * Turns the animation parameters of a machine's states into requests, and keeps a buffer of resets
 * that are due later. Handle runs for a change of state: it clears what the previous state left
 * on, sets the new parameters and schedules their resets. ProcessDelayedBuffer then has to run as
 * ticks pass, to send the resets that have come due and drop them.
 */
using Engine.Animation;

namespace Pexa.Common.LocoStateMachine;

/// <summary>Sets the parameters of an animator when its machine changes state, and resets those whose lifetime is
/// over.</summary>
static class AnimatorParameterLocoProcessor
{
    public static void Handle<TRequest, TDelayed>(
        AnimationParameter[] previous,
        AnimationParameter[] current,
        DynamicBuffer<TRequest> requests,
        DynamicBuffer<TDelayed> delayed,
        NetworkTick tick
    )
        where TRequest : struct, ISetAnimationParameter
        where TDelayed : struct, IDelayedAnimatorParam
    {
        // Comes before the new parameters, so a bool that both states set is requested false first
        // and its new value last.
        foreach (ref readonly var previousParameter in previous.AsSpan())
            if (previousParameter is { Type: ParameterType.Bool, HasLifeTime: false })
                requests.SetParameterValue(previousParameter.Name, false);

        foreach (ref readonly var parameter in current.AsSpan())
        {
            // A trigger has no value to take back, so it skips the reset logic.
            if (parameter.Type == ParameterType.Trigger)
            {
                requests.SetTrigger(parameter.Name);
                continue;
            }
            requests.SetParameterValue(parameter.Name, parameter.Value);

            // There is at most one pending reset for each parameter. Setting the parameter again moves or cancels it.
            var reset = new TDelayed { Hash = parameter.Name.Hash, Tick = tick.Add((int)parameter.LifeTimeDuration) };
            var found = false;
            // RemoveAt moves the later entries down by one, so the loop steps back after a
            // removal.
            for (var i = 0; i < delayed.Length; i++)
            {
                if (delayed[i].Hash != reset.Hash)
                    continue;
                found = true;
                if (parameter.HasLifeTime)
                    delayed[i] = reset;
                else
                    delayed.RemoveAt(i--);
            }
            if (parameter.HasLifeTime && !found)
                delayed.Add(reset);
        }
    }

    public static void ProcessDelayedBuffer<TRequest, TDelayed>(
        DynamicBuffer<TRequest> requests,
        DynamicBuffer<TDelayed> delayed,
        NetworkTick tick,
        bool keepOrder
    )
        where TRequest : struct, ISetAnimationParameter
        where TDelayed : struct, IDelayedAnimatorParam
    {
        // The index advances only past entries that stay, because a removal puts another entry in
        // its place.
        for (var i = 0; i < delayed.Length; )
        {
            // A reset is due on its own tick: set at tick 100 with a lifetime of 5, it waits
            // through 104 and is sent at 105.
            if (delayed[i].Tick.IsNewerThan(tick))
            {
                i++;
                continue;
            }
            requests.SetParameterValue(new ParameterKey(delayed[i].Hash), 0);
            // Swapping the last entry in is cheaper but changes the order: removing A from A, B, C
            // leaves C, B.
            if (keepOrder)
                delayed.RemoveAt(i);
            else
                delayed.RemoveAtSwapBack(i);
        }
    }
}
