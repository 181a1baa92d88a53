/*
 * Gives a character control over its movement while an interval of this kind runs. Each update
 * either steers from the player's input and the interval's preset, or holds the dynamic velocity
 * at zero while a dash or targeting interval of the same attack takes precedence. That precedence
 * needs a target and the matching override flag.
 */
namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

public readonly struct AirControlIntervalProcessor : IIntervalProcessor<AirControlIntervalBlob>
{
    public static void OnUpdate(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in AirControlIntervalBlob interval
    )
    {
        // On the ground this leaves the velocity as it is, instead of zeroing it.
        if (interval.UpdateOnlyInTheAir && character.Body.IsGrounded)
            return;
        if (
            character.FrameDataState.HasTarget
            && (
                interval.OverrideByDashInterval && IsWithin(blob.DashIntervals, character, context.Tick)
                || interval.OverrideByTargetingInterval && IsWithin(blob.TargetingIntervals, character, context.Tick)
            )
        )
            character.KinematicAndDynamicData.DynamicVelocity = Vector3.Zero;
        else
            Steering.UpdateAirControl(
                character.GeneralInputComponentData.ProcessedRunDirection,
                character.CurrentInput.Value.Direction,
                context.WorldContext.DT,
                ref character.KinematicAndDynamicData,
                ref character.Transform,
                interval.Preset
            );
    }

    /// <summary>Whether an interval includes a tick. Unlike elsewhere, the tick at which the interval ends is
    /// included.</summary>
    static bool IsWithin<T>(T[] intervals, in FrameDataAspect character, NetworkTick tick)
        where T : struct, IFrameInterval
    {
        // Interval bounds are offsets in ticks from the start of the frame data. With a start at
        // tick 100, an interval from 3 to 8 includes ticks 103 to 108.
        var begin = character.FrameDataState.FrameDataBeginTime;
        foreach (ref readonly var other in intervals.AsSpan())
            if (
                !begin.Add((int)other.Interval.Begin).IsNewerThan(tick)
                && !tick.IsNewerThan(begin.Add((int)other.Interval.End))
            )
                return true;
        return false;
    }
}
