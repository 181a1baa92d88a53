/*
 * Moves a character by the root motion of its animation for the length of an interval. The
 * movement data is replaced with a fresh value at both ends, so that earlier velocity doesn't add
 * to the root motion and none of the root motion's velocity outlasts it.
 */
namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

public readonly struct AnimationRootMotionIntervalProcessor : IIntervalProcessor<AnimationRootMotionIntervalBlob>
{
    public static void OnBegin(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in AnimationRootMotionIntervalBlob interval
    ) => character.KinematicAndDynamicData = new KinematicAndDynamicMovement();

    public static void OnUpdate(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in AnimationRootMotionIntervalBlob interval
    )
    {
        // Root motion needs both the elapsed time and the step: at 0.02 seconds a tick, 10 ticks
        // after the beginning, it gets 0.2 and 0.02.
        var step = context.WorldContext.DT;
        Steering.ApplyRootMotion(
            ref character.KinematicAndDynamicData,
            ref character.Transform,
            character.CharacterRootMotionComponentData,
            interval.Preset,
            step * character.TicksSinceBegin(context.Tick),
            step
        );
    }

    public static void OnEnd(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in AnimationRootMotionIntervalBlob interval
    ) => character.KinematicAndDynamicData = new KinematicAndDynamicMovement();
}
