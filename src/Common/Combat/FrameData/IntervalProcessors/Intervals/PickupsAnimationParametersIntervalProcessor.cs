using Engine.Animation;

namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

/// <summary>Sets a parameter of the held item's animator during the interval.</summary>
public readonly struct PickupsAnimationParametersIntervalProcessor
    : IIntervalProcessor<PickupsAnimationParametersIntervalBlob>
{
    public static void OnBegin(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in PickupsAnimationParametersIntervalBlob interval
    ) => Apply(character, interval);

    public static void OnUpdate(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in PickupsAnimationParametersIntervalBlob interval
    ) => Apply(character, interval);

    public static void OnEnd(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in PickupsAnimationParametersIntervalBlob interval
    ) => Reset(character, interval);

    public static void OnDeinitialize(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in PickupsAnimationParametersIntervalBlob interval
    ) => Reset(character, interval);

    static void Apply(in FrameDataAspect character, in PickupsAnimationParametersIntervalBlob interval)
    {
        if (interval.Type == ParameterType.Trigger)
            character.PickupsAnimator.SetTrigger(interval.ParameterName);
        else
            character.PickupsAnimator.SetParameterValue(
                interval.ParameterName,
                interval.Type switch
                {
                    ParameterType.Float => interval.FloatValue,
                    ParameterType.Int => interval.IntValue,
                    _ => interval.BoolValue,
                }
            );
    }

    static void Reset(in FrameDataAspect character, in PickupsAnimationParametersIntervalBlob interval)
    {
        if (interval.Type != ParameterType.Trigger)
            character.PickupsAnimator.SetParameterValue(interval.ParameterName, default);
    }
}
