using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Engine.Netcode;
using Engine.Transforms;
using Pexa.Common.Character;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.LocoStateMachine.Settings;

namespace Pexa.Common.Combat.FrameData.IntervalProcessors;

/// <summary>What attacks share with locomotion, ranged weapons and hazards.</summary>
public static class IntervalProcessorsExtensions
{
    /// <summary>Moves and turns a character along authored curves, as seen from where the movement began.</summary>
    public static void ApplyRootMotion(ref KinematicAndDynamicMovement velocities, ref LocalTransform transform,
        in CharacterRootMotionComponent start, in RootMotionPreset preset, float time, float dt)
    {
        transform.Rotation *= Euler.Yaw(preset.AngularVelocityY.Evaluate(time) * dt);
        velocities.KinematicVelocity = Vector3.Transform(
            new Vector3(preset.VelocityX.Evaluate(time), preset.VelocityY.Evaluate(time), preset.VelocityZ.Evaluate(time)),
            start.RootMotionStartRotation);
        velocities.DynamicVelocity = Vector3.Zero;
    }

    /// <summary>Steers a character in the air; without a stick nothing changes.</summary>
    public static void UpdateAirControl(Quaternion runDirection, Vector2 stick, ref KinematicAndDynamicMovement velocities,
        ref LocalTransform transform, in AirControlPreset preset, float dt)
    {
        if (stick == Vector2.Zero) return;
        var forward = runDirection.Forward();
        ref var velocity = ref velocities.DynamicVelocity;
        var share = preset.AirControlAccelerationCurve.Evaluate(Vector3.Dot(velocity, forward) / preset.AirControlSpeedLimit);
        velocity += forward * (share * preset.AirControlAcceleration * dt);
        var horizontal = velocity.Horizontal();
        if (horizontal.LengthSquared() > preset.VelocityLimit * preset.VelocityLimit)
            velocity = horizontal.NormalizeOrZero() * preset.VelocityLimit + new Vector3(0, velocity.Y, 0);
        transform.Rotation = Rotations.Look(forward.Horizontal(), transform.Rotation);
    }

    /// <summary>Notes who hit an entity, and who earns what becomes of it.</summary>
    /// <param name="hitmarkLifetime">Ticks for which an earlier hit may keep its mark.</param>
    public static void UpdateHitMarks(World world, CommandBuffer commands, Entity entity, Entity character, Entity player,
        NetworkTick tick, int hitmarkLifetime)
    {
        commands.Set(entity, new HitmarkSource { LastHitCharacter = character, LastHitPlayer = player, LastHitTick = tick });
        if (!world.TryGet(entity, out HitmarkSourceBaked source) || !source.AutoSendHitmarkBool) return;
        if (world.TryGet(entity, out HitmarkHolderBaked baked) && baked.UpdateOnlyIfEmptyBool &&
            world.TryGet(entity, out HitmarkHolder held) && !held.IsEmpty(tick, hitmarkLifetime)) return;
        commands.Set(entity, new HitmarkHolder { Character = character, Player = player, HitTick = tick });
    }
}
