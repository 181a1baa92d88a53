/*
 * Places a character's visible body, an entity of its own, where the character is and lets its
 * rotation lag behind. CharacterBodyRotationComponent on the character holds the smoothed rotation
 * and turn angle between ticks. If TryGetPreset finds a preset for the current state, Follow
 * advances both; otherwise the body takes over the character's transform unchanged.
 */
using System.Runtime.CompilerServices;
using Engine.Maths;
using Pexa.Common;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.LocoStateMachine.Settings;
using Pexa.Utils.Extensions;

namespace Pexa.Client.Animations;

/// <summary>Moves each visible body to its character and turns it after the character, as smoothly as the character's
/// state says.</summary>
[InGroup<PredictedFixedStepGroup>(Last = true)]
[Before<EndPredictedFixedStepSimulationSystemGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CharacterBodyRotationSystem : SystemBase
{
    Query _characters = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require(
            _characters = Query()
                .All<ActualSkinData, LocalTransform, CharacterBodyRotationComponent, LocoStateMachineComponent>(),
            "a character"
        );
    }

    protected override void OnUpdate()
    {
        var commands = World.System<EndPredictedFixedStepSimulationCommandBufferSystem>().NewCommands();
        // Prediction can run the same tick again. Only the first run may advance the smoothing, or
        // the body would turn further than the elapsed time allows.
        var firstTime = World.Singleton<WorldContext>().NT.IsFirstTimeFullyPredictingTick;
        foreach (var row in _characters)
        {
            var body = row.Get<ActualSkinData>().GradeEntity;
            if (!World.Exists(body))
                continue;
            // The body gets the character's own transform below, which a parent would shift once
            // more. The change goes through the command buffer, so it doesn't disturb the loop.
            if (World.Has<Parent>(body))
            {
                commands.Remove<Parent>(body);
                commands.Add(body, Interpolation.OfNewEntity);
            }

            ref readonly var transform = ref row.Get<LocalTransform>();
            ref var bodyRotation = ref row.Get<CharacterBodyRotationComponent>();
            if (TryGetPreset(row.Get<LocoStateMachineComponent>(), out var preset))
            {
                if (firstTime)
                    Follow(ref bodyRotation, transform.Rotation, preset, DeltaTime);
                if (World.Has<LocalTransform>(body))
                    World.Set(body, new LocalTransform(transform.Position, bodyRotation.Rotation));
                continue;
            }
            // Stored as well, so that later smoothing starts from here and not from an outdated
            // rotation.
            bodyRotation.Rotation = transform.Rotation;
            commands.Set(body, transform);
        }
    }

    /// <summary>Turns a body towards <paramref name="facing"/>. Speeds of 0 or less turn it at once.</summary>
    static void Follow(
        ref CharacterBodyRotationComponent body,
        Quaternion facing,
        in FollowingAnimatorPreset preset,
        float delta
    )
    {
        // A speed of 10 and a step of 0.02 s close 0.2 of the remaining turn.
        body.Rotation = Rotations.Slerp(
            body.Rotation,
            facing,
            Share((preset.SmoothSpeed > 0 ? preset.SmoothSpeed : float.MaxValue) * delta)
        );
        // The body's yaw relative to the character, 0 when both face the same way.
        var yaw = EngineMathExtensions.ToEuler(Quaternion.Inverse(facing) * body.Rotation, RotationOrder.ZXY).Y;
        var distance = MathF.Abs(body.TurnAngle - yaw);
        var speed = preset.TurnAngleLerpMultiplier > 0 ? preset.TurnAngleLerpMultiplier : float.MaxValue;
        // Dividing by the distance gives a constant rate: with speed 90, a step of 0.02 s and 6
        // degrees to go, the share is 0.3, which is 1.8 degrees. A step longer than the distance
        // is cut to a share of 1 and ends exactly on the yaw.
        if (distance != 0)
            body.TurnAngle += (yaw - body.TurnAngle) * Share(speed * delta / distance);

        // Math.Clamp would pass NaN on, and it would then stay in the stored rotation or angle.
        static float Share(float value) => float.IsNaN(value) ? 1 : Math.Clamp(value, 0, 1);
    }

    static bool TryGetPreset(in LocoStateMachineComponent machine, out FollowingAnimatorPreset preset)
    {
        preset = default;
        // A state without this feature is a normal case and isn't logged, unlike a missing preset.
        if (!machine.IsEnabled(LocoFeatureMask.BodyRotation))
            return false;
        ref readonly var found = ref machine.Preset<FollowingAnimatorPreset>(LocoFeatureMask.BodyRotation);
        // The reference may point to nothing, so it must be tested before the preset is copied.
        if (!Unsafe.IsNullRef(in found))
        {
            preset = found;
            return true;
        }
        Log.Error(
            $"Preset for BodyRotationProcessor not found. CurrentState = {machine.CurrentState}  Feature = {(long)LocoFeatureMask.BodyRotation}"
        );
        return false;
    }
}
