/*
 * Turns the preset's acceleration from the character's axes into world space and adds it, times
 * the tick length, to the dynamic velocity, so the gain per second doesn't depend on the tick
 * rate.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Accelerates the character along their own axes.</summary>
public readonly struct ConstantAccelerationProcessor : ILocoProcessor<ConstantAccelerationPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.ConstantAcceleration;

    public static void Update(CharacterAspect character, in WorldContext world, in ConstantAccelerationPreset preset) =>
        character.KinematicAndDynamicMovementData.DynamicVelocity +=
            character.Transform.TransformDirection(preset.Acceleration) * world.DT;
}
