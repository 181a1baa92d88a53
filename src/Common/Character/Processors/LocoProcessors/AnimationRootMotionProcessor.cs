/*
 * Lets an animation drive the velocity for as long as a state lasts. OnStart stores the starting
 * pose, Update hands it to Steering.ApplyRootMotion with the time spent in the state, and OnFinish
 * clears the velocity so that none of it carries over.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Moves the character by its animation.</summary>
public readonly struct AnimationRootMotionProcessor : ILocoProcessor<RootMotionPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.AnimationRootMotion;

    public static void OnStart(CharacterAspect character, in WorldContext world, in RootMotionPreset preset)
    {
        ref readonly var transform = ref character.Transform;
        // Drops both parts of the velocity, or earlier speed would add to the animation's.
        character.KinematicAndDynamicMovementData = default;
        character.CharacterRootMotionData = new CharacterRootMotionComponent
        {
            RootMotionStartPosition = transform.Position,
            RootMotionStartRotation = transform.Rotation,
        };
    }

    public static void Update(CharacterAspect character, in WorldContext world, in RootMotionPreset preset)
    {
        // The first tick after entry plays from time 0, and the entry tick itself is clamped to 0.
        // With a DT of 0.02, five ticks after entry give 0.08.
        var time = MathF.Max(0, world.DT * (world.CurrentTick.TicksSince(character.StateMachine.EntryTimeInState) - 1));
        Steering.ApplyRootMotion(
            ref character.KinematicAndDynamicMovementData,
            ref character.Transform,
            character.CharacterRootMotionData,
            preset,
            time,
            world.DT
        );
    }

    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.KinematicAndDynamicMovementData = default;
}
