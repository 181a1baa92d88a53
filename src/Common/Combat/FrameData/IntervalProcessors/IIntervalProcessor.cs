namespace Pexa.Common.Combat.FrameData.IntervalProcessors;

/// <summary>What one kind of interval does to the character that plays it. A processor writes what it needs and leaves
/// out the rest.</summary>
public interface IIntervalProcessor<T>
    where T : struct, IFrameInterval
{
    static virtual void OnBegin(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in T interval
    ) { }

    /// <summary>Every tick of the interval, the first one included.</summary>
    static virtual void OnUpdate(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in T interval
    ) { }

    /// <summary>The tick after the last; it never comes when the attack is cut short before.</summary>
    static virtual void OnEnd(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in T interval
    ) { }

    /// <summary>The attack is over, whether or not the interval was reached.</summary>
    static virtual void OnDeinitialize(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in T interval
    ) { }
}
