namespace Pexa.Common.Combat.FrameData.IntervalProcessors;

/// <summary>Runs the intervals of an attack, for one character and one tick.</summary>
public static class IntervalsExecutor
{
    /// <summary>Data that processors may use besides the character itself. Changes to other entities must go through
    /// <see cref="Ecb"/>.</summary>
    public struct Context
    {
        public World World;
        public WorldContext WorldContext;
        public CommandBuffer Ecb;
        public Singletons Singletons;

        /// <summary>Reused list for the results of physics queries.</summary>
        public List<DistanceHit> Hits;

        public readonly NetworkTick Tick => WorldContext.CurrentTick;

        /// <summary>Requests an effect that starts in this tick. One without a preset is ignored.</summary>
        public readonly void Raise(in ImpactEffectCreateRequest effect)
        {
            if (!effect.EffectPresetId.IsEmpty)
                RequestUtility.NewSimulation(Ecb, effect with { Start = Tick });
        }

        public readonly bool FindShake(int hash, out ShakePresetBlob preset)
        {
            var found = Singletons.ShakePresetStorageSingleton.HasItem(hash, out var index);
            preset = found ? Singletons.ShakePresetStorageSingleton.GetPreset(index) : default;
            return found;
        }

        /// <summary>Like <see cref="FindShake"/>, but logs a message when a preset is missing.</summary>
        public readonly bool TryGetShake(int hash, out ShakePresetBlob preset)
        {
            if (FindShake(hash, out preset))
                return true;
            if (hash != 0)
                WorldContext.Log($"Cant find shake preset with hash {hash}");
            return false;
        }
    }

    /// <summary>Runs all intervals. Their order matters: if two set the same velocity, the later one wins.</summary>
    public static void ProcessIntervals(in Context context, in FrameDataAspect character, FrameDataBlob blob)
    {
        Process<AirControlIntervalProcessor, AirControlIntervalBlob>(
            context,
            character,
            blob,
            blob.AirControlIntervals
        );
        Process<SlotEnableIntervalProcessor, SlotEnableIntervalBlob>(
            context,
            character,
            blob,
            blob.SlotEnableIntervals
        );
        Process<ImpactEffectIntervalProcessor, ImpactEffectIntervalBlob>(
            context,
            character,
            blob,
            blob.ImpactEffectIntervals
        );
        Process<AttackIntervalProcessor, AttackIntervalBlob>(context, character, blob, blob.AttackIntervals);
        Process<ChargeIntervalProcessor, ChargeIntervalBlob>(context, character, blob, blob.ChargeIntervals);
        Process<DashIntervalProcessor, DashIntervalBlob>(context, character, blob, blob.DashIntervals);
        Process<InterruptIntervalProcessor, InterruptIntervalBlob>(context, character, blob, blob.InterruptIntervals);
        Process<RootMotionIntervalProcessor, RootMotionIntervalBlob>(
            context,
            character,
            blob,
            blob.RootmotionIntervals
        );
        Process<TargetingIntervalProcessor, TargetingIntervalBlob>(context, character, blob, blob.TargetingIntervals);
        Process<TransitionIntervalProcessor, TransitionInterval>(context, character, blob, blob.TransitionIntervals);
        Process<AnimationRootMotionIntervalProcessor, AnimationRootMotionIntervalBlob>(
            context,
            character,
            blob,
            blob.AnimationRootMotionIntervals
        );
        Process<AccelerationIntervalProcessor, AccelerationIntervalBlob>(
            context,
            character,
            blob,
            blob.AccelerationIntervals
        );
        Process<CameraShakeIntervalProcessor, CameraShakeIntervalBlob>(
            context,
            character,
            blob,
            blob.CameraShakeIntervals
        );
        Process<PickupsAnimationParametersIntervalProcessor, PickupsAnimationParametersIntervalBlob>(
            context,
            character,
            blob,
            blob.PickupsAnimationParametersIntervals
        );
    }

    /// <summary>Called when the attack is over. Those intervals that may have left something switched on clean
    /// up.</summary>
    public static void DeinitializeIntervals(in Context context, in FrameDataAspect character, FrameDataBlob blob)
    {
        if (!character.FrameDataState.FrameDataEnabled)
            return;
        foreach (ref readonly var interval in blob.SlotEnableIntervals.AsSpan())
            SlotEnableIntervalProcessor.OnDeinitialize(context, character, blob, interval);
        foreach (ref readonly var interval in blob.PickupsAnimationParametersIntervals.AsSpan())
            PickupsAnimationParametersIntervalProcessor.OnDeinitialize(context, character, blob, interval);
    }

    /// <summary>Returns the methods to call for an interval in a tick. In the tick of its end, only the end is
    /// called.</summary>
    public static IntervalCalls CallsAt(NetworkTick tick, NetworkTick attackBegin, FrameInterval interval)
    {
        var begin = attackBegin.Add((int)interval.Begin);
        var end = attackBegin.Add((int)interval.End);
        return (tick == begin ? IntervalCalls.Begin : 0)
            | (tick == end ? IntervalCalls.End : 0)
            | (end.IsNewerThan(tick) && !begin.IsNewerThan(tick) ? IntervalCalls.Update : 0);
    }

    static void Process<TProcessor, T>(
        in Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        T[] intervals
    )
        where TProcessor : struct, IIntervalProcessor<T>
        where T : struct, IFrameInterval
    {
        if (intervals.Length == 0)
            return;
        var attackBegin = character.FrameDataState.FrameDataBeginTime;
        foreach (ref readonly var interval in intervals.AsSpan())
        {
            var calls = CallsAt(context.Tick, attackBegin, interval.Interval);
            if (calls == 0)
                continue;
            if ((calls & IntervalCalls.Begin) != 0)
                TProcessor.OnBegin(context, character, blob, interval);
            if ((calls & IntervalCalls.End) != 0)
                TProcessor.OnEnd(context, character, blob, interval);
            if ((calls & IntervalCalls.Update) != 0)
                TProcessor.OnUpdate(context, character, blob, interval);
        }
    }
}

[Flags]
public enum IntervalCalls
{
    None = 0,
    Begin = 1,
    Update = 2,
    End = 4,
}
