/*
 * Passes a character to Steering.UpdateAirControl while it is off the ground; on the ground it
 * changes nothing. The attribute orders it after IntercharacterProcessor.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Steers in the air.</summary>
[AfterLocoProcessor(typeof(IntercharacterProcessor))]
public readonly struct AirControlProcessor : ILocoProcessor<AirControlPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.AirControl;

    public static void Update(CharacterAspect character, in WorldContext world, in AirControlPreset preset)
    {
        if (!character.CharacterBody.IsGrounded)
            Steering.UpdateAirControl(character, world, preset);
    }
}
