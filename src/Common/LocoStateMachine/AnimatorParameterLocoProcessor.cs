using Engine.Animation;

namespace Pexa.Common.LocoStateMachine;

/// <summary>What an animator is told when its machine changes state, and when the lifetime of a parameter is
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

    public static void ProcessDelayedBuffer<TRequest, TDelayed>(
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
