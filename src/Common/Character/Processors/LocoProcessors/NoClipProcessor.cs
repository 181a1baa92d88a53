/*
 * Moves the character straight from stick and up/down control, without gravity or ground. Update
 * overwrites the whole movement in each tick, which is why it runs after GravityProcessor, and
 * OnFinish clears it so that no flying speed remains.
 */
using Engine.Character;

namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Lets testers fly freely, through walls too.</summary>
[AfterLocoProcessor(typeof(GravityProcessor))]
public readonly struct NoClipProcessor : ILocoProcessor<NoClipPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.NoClip;

    public static void Update(CharacterAspect character, in WorldContext world, in NoClipPreset preset)
    {
        ref readonly var input = ref character.GeneralInputComponentData;
        ref readonly var control = ref character.CharacterControl;
        ref var transform = ref character.Transform;
        var speed = preset.Speed * (character.CurrentInput.Hold(Buttons.Sprint) ? preset.Boost : 1);
        var direction =
            input.ProcessedRunDirection.Forward() * input.MoveStickDeflection
            + new Vector3(0, control.NoClipUp - control.NoClipDown, 0);
        // Setting the whole struct also resets the dynamic velocity, including what gravity added
        // in this tick.
        character.KinematicAndDynamicMovementData = new KinematicAndDynamicMovement
        {
            KinematicVelocity = direction * speed,
        };
        // Looking along the horizontal part keeps the character from pitching when the move
        // direction points up or down.
        transform.Rotation = KinematicCharacter.TurnTowards(
            transform.Rotation,
            Rotations.Look(input.ProcessedMoveDirection.Horizontal(), transform.Rotation),
            preset.RotationSharpness,
            world.DT
        );
        // Processors that need ground, such as LocomotionProcessor, then do nothing.
        character.CharacterBody.Unground();
    }

    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.KinematicAndDynamicMovementData = default;
}
