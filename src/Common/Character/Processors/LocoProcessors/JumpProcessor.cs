/*
 * Does all its work in OnStart, as a single impulse. The remembered press is used up, Launch
 * strips the velocity parts that the preset overrides and adds the jump, and the character is
 * taken off the ground. Later ticks leave the velocity to other processors.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Makes the character jump. One remembered press gives one jump.</summary>
public readonly struct JumpProcessor : ILocoProcessor<JumpPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.Jump;

    public static void OnStart(CharacterAspect character, in WorldContext world, in JumpPreset preset)
    {
        ref var input = ref character.GeneralInputComponentData;
        input.BufferedJumpStartTick = default;
        // A crouch pressed before the jump is forgotten too, so it can't take effect afterwards.
        input.BufferedCrouchStartTick = default;

        ref var velocity = ref character.KinematicAndDynamicMovementData.DynamicVelocity;
        velocity = Launch(velocity, character.Transform.Rotation, preset);
        character.CharacterBody.Unground();
    }

    /// <summary>Calculates the velocity after a jump of a character with the given rotation.</summary>
    public static Vector3 Launch(Vector3 velocity, Quaternion rotation, in JumpPreset preset)
    {
        if (preset.OverrideVerticalVelocity)
            velocity.Y = 0;
        // Ox and Oz are the character's own right and forward axes, not the world's.
        if (preset.OverrideHorizontalVelocityOx)
            velocity = RemoveAlongAxis(velocity, Vector3.Transform(Vector3.UnitX, rotation));
        if (preset.OverrideHorizontalVelocityOz)
            velocity = RemoveAlongAxis(velocity, rotation.Forward());
        return velocity + Vector3.Transform(preset.JumpVelocity, Rotations.Look(rotation.Forward()));
    }

    /// <summary>
    /// The axis must have length 1. Velocity (3, 0, 4) along (1, 0, 0) has a dot product of 3,
    /// which leaves (0, 0, 4).
    /// </summary>
    static Vector3 RemoveAlongAxis(Vector3 velocity, Vector3 axis) => velocity - axis * Vector3.Dot(axis, velocity);
}
