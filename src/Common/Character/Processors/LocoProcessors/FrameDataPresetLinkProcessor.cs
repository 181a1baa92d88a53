/*
 * Hands the state's trick index to FrameDataState when the state starts, and switches the
 * processing off when it ends.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Starts the attack that belongs to the state. The preset is the index of the attack series
/// ("trick").</summary>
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
        // Upward kinematic velocity takes the character off the ground only until the frame data
        // is complete.
        if (
            !character.FrameDataState.FrameDataComplete
            && character.KinematicAndDynamicMovementData.KinematicVelocity.Y > 0
        )
            character.CharacterBody.Unground();
    }

    /// <summary>
    /// On a restart this runs just before OnStart, which sets ShouldProcess again, so the new trick
    /// is still processed.
    /// </summary>
    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.FrameDataState.ShouldProcess = false;
}
