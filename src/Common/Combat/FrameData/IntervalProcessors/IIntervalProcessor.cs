namespace Pexa.Common.Combat.FrameData.IntervalProcessors;

/// <summary>Defines the effect of one kind of interval on the character that plays it. All methods are
/// optional.</summary>
public interface IIntervalProcessor<T>
    where T : struct, IFrameInterval
{
    static virtual void OnBegin(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in T interval
    ) { }

    /// <summary>Called in each tick of the interval, including the first.</summary>
    static virtual void OnUpdate(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in T interval
    ) { }

    /// <summary>Called in the tick after the last. It isn't called if the attack is interrupted before.</summary>
    static virtual void OnEnd(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in T interval
    ) { }

    /// <summary>Called when the attack is over, whether or not the interval was reached.</summary>
    static virtual void OnDeinitialize(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in T interval
    ) { }
}
