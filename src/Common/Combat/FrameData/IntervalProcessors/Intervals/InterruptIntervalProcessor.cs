namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

/// <summary>Lets the player end an attack early, by certain inputs.</summary>
public readonly struct InterruptIntervalProcessor : IIntervalProcessor<InterruptIntervalBlob>
{
    public static void OnUpdate(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in InterruptIntervalBlob interval
    )
    {
        if (!HasInput(character, interval.Inputs))
            return;
        character.FrameDataState.FrameDataComplete = true;
        character.FrameDataState.BlendType = interval.SeriesTransitionBlendLength;
        ref var input = ref character.GeneralInputComponentData;
        input.BufferedJumpStartTick =
            input.BufferedAttackStartTick =
            input.BufferedCrouchStartTick =
                NetworkTick.Invalid;
    }

    static bool HasInput(in FrameDataAspect character, InterruptInputType[] inputs)
    {
        var moves = !EngineMathExtensions.Approximately(character.GeneralInputComponentData.MoveStickDeflection, 0);
        foreach (var input in inputs)
            if (
                input switch
                {
                    InterruptInputType.Move => moves,
                    InterruptInputType.Jump => character.CurrentInput.Hold(Buttons.Jump),
                    InterruptInputType.Slide => character.CurrentInput.Hold(Buttons.Slide),
                    InterruptInputType.Tap => character.CurrentInput.Hold(Buttons.Tap),
                    InterruptInputType.Any => moves
                        || character.CurrentInput.Hold(Buttons.Jump | Buttons.Slide | Buttons.Tap),
                    _ => false,
                }
            )
                return true;
        return false;
    }
}
