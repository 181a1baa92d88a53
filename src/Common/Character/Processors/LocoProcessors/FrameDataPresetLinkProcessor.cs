namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Asks for the attack of the state: its preset is the number of a series of tricks.</summary>
public readonly struct FrameDataPresetLinkProcessor : ILocoProcessor<int>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.FrameData;

    public static void OnStart(CharacterAspect character, in WorldContext world, in int trick)
    {
        ref var attack = ref character.FrameDataState;
        attack.ShouldProcess = true;
        attack.FrameDataEnabled = false;
        attack.CurrentTrick = trick;
    }

    public static void Update(CharacterAspect character, in WorldContext world, in int trick)
    {
        if (
            !character.FrameDataState.FrameDataComplete
            && character.KinematicAndDynamicMovementData.KinematicVelocity.Y > 0
        )
            character.CharacterBody.Unground();
    }

    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.FrameDataState.ShouldProcess = false;
}
