namespace Pexa.Common.Combat.FrameData.IntervalProcessors;

/// <summary>Movement functions that attacks and locomotion states share.</summary>
public static class Steering
{
    /// <summary>Moves the character by the velocity curves of an animation, relative to the character's rotation when
    /// the animation began.</summary>
    public static void ApplyRootMotion(
        ref KinematicAndDynamicMovement movement,
        ref LocalTransform transform,
        in CharacterRootMotionComponent start,
        in RootMotionPreset preset,
        float time,
        float dt
    )
    {
        transform.Rotation *= Rotations.AboutUp(preset.AngularVelocityY.Evaluate(time) * dt * Euler.ToDegrees);
        var velocity = new Vector3(
            preset.VelocityX.Evaluate(time),
            preset.VelocityY.Evaluate(time),
            preset.VelocityZ.Evaluate(time)
        );
        movement.KinematicVelocity = Vector3.Transform(velocity, start.RootMotionStartRotation);
        movement.DynamicVelocity = default;
    }

    public static void UpdateAirControl(CharacterAspect character, in WorldContext world, in AirControlPreset preset) =>
        UpdateAirControl(
            character.GeneralInputComponentData.ProcessedRunDirection,
            character.InputDirection,
            world.DT,
            ref character.KinematicAndDynamicMovementData,
            ref character.Transform,
            preset
        );

    /// <summary>Accelerates an airborne character in the direction of the stick. Without input, nothing
    /// changes.</summary>
    public static void UpdateAirControl(
        Quaternion runDirection,
        Vector2 stick,
        float dt,
        ref KinematicAndDynamicMovement movement,
        ref LocalTransform transform,
        in AirControlPreset preset
    )
    {
        if (stick == Vector2.Zero)
            return;
        ref var velocity = ref movement.DynamicVelocity;
        var forward = runDirection.Forward();
        var share = preset.AirControlAccelerationCurve.Evaluate(
            Vector3.Dot(velocity, forward) / preset.AirControlSpeedLimit
        );
        velocity += forward * (share * preset.AirControlAcceleration * dt);
        var flat = velocity.Horizontal();
        var speed = MathF.Min(flat.Length(), preset.VelocityLimit);
        flat += forward * (preset.TurnAcceleration * dt);
        velocity = flat.NormalizeOrZero() * speed + new Vector3(0, velocity.Y, 0);
        transform.Rotation = Rotations.Look(forward.Horizontal(), transform.Rotation);
    }
}
