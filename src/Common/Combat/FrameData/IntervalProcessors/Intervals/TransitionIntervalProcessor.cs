namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

/// <summary>Continues the combo with its next step if the player taps during the interval. A button that was already
/// held doesn't count.</summary>
public readonly struct TransitionIntervalProcessor : IIntervalProcessor<TransitionInterval>
{
    public static void OnUpdate(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in TransitionInterval interval
    )
    {
        if (!character.CurrentInput.Pressed(Buttons.Tap))
            return;
        ref var state = ref character.FrameDataState;
        state.HasInputOnTransitionInterval = !interval.PerformTransitionImmediately;
        if (!interval.PerformTransitionImmediately)
            return;
        state.TransitionIntervalEndWithInput = true;
        state.BlendType = interval.SeriesTransitionBlendLength;
    }

    public static void OnEnd(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in TransitionInterval interval
    )
    {
        ref var state = ref character.FrameDataState;
        if (!state.HasInputOnTransitionInterval)
            return;
        state.HasInputOnTransitionInterval = false;
        state.TransitionIntervalEndWithInput = true;
    }
}
