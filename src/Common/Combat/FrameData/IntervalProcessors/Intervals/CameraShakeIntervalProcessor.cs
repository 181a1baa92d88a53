/*
 * Starts a camera shake for the character once, when the interval begins, and raises a matching
 * impulse from the character's place through the shake storage. Without a known preset neither
 * happens.
 */
namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

public readonly struct CameraShakeIntervalProcessor : IIntervalProcessor<CameraShakeIntervalBlob>
{
    public static void OnBegin(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in CameraShakeIntervalBlob interval
    )
    {
        if (!context.TryGetShake(interval.ShakePresetHash, out var preset))
            return;
        // The preset's offset is authored in frames and has to be converted into ticks of the
        // simulation first.
        var begin = context.Tick.Add(new ClipTicks(blob, context.WorldContext.DT).At(preset.StartOffsetFrames));
        var end = begin.Add((int)interval.Interval.End);
        // The epicentre is the position at this moment and isn't updated as the character moves
        // on.
        character.CharacterCameraShakeComponent = new CharacterCameraShakeComponent
        {
            EpicenterPosition = character.Transform.Position,
            ShakePresetID = interval.ShakePresetHash,
            BeginTick = begin,
            EndTick = end,
        };
        context.Singletons.ShakePresetStorageSingleton.Raise(
            context.World,
            context.Ecb,
            preset,
            character.Transform,
            new WorldImpulse
            {
                BeginTick = begin,
                EndTick = end,
                ShakePresetID = interval.ShakePresetHash,
                Source = character.Entity,
            }
        );
    }
}
