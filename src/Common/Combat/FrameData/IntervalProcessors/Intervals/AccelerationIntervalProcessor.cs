/*
 * Pushes a character during its attack along a vector given in the character's own space, either
 * once as velocity or in each tick as acceleration, depending on the interval's mode.
 */
namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

public readonly struct AccelerationIntervalProcessor : IIntervalProcessor<AccelerationIntervalBlob>
{
    public static void OnBegin(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in AccelerationIntervalBlob interval
    )
    {
        if (interval.ApplyAccelerationMode == ApplyAccelerationModes.IncrementVelocity)
            character.ExternalMovementData.ExternalVelocity += character.Transform.TransformDirection(interval.Vector);
    }

    public static void OnUpdate(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in AccelerationIntervalBlob interval
    )
    {
        // The direction is computed anew each tick, so the push turns with the character. It is
        // added to what other sources have contributed.
        if (interval.ApplyAccelerationMode == ApplyAccelerationModes.SteadyAcceleration)
            character.ExternalMovementData.ExternalAcceleration += character.Transform.TransformDirection(
                interval.Vector
            );
    }
}
