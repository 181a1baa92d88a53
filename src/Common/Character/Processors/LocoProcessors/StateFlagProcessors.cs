/*
 * Ties properties of the character to flags of its state machine. Most of these processors set a
 * value in OnStart and put a fixed value back in OnFinish, without remembering what was there
 * before. Those for collisions and dynamic movement write in each tick instead, because other code
 * or a rollback may change the value in between.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

// Each of these processors switches a property of the character for as long as its state lasts.

/// <summary>Sets the collisions from the state in every tick, not only when it changes, so that they are right after a
/// client has rolled back to any tick.</summary>
public readonly struct DisableCollisionsProcessor : ILocoPersistentProcessor
{
    public static void Update(CharacterAspect character, in WorldContext world)
    {
        // Runs in all states and so has to ask for the flag itself. That is also what switches
        // collisions on again once the flag is gone.
        var collides = !character.StateMachine.IsEnabled(LocoFeatureMask.DisableCollisions);
        ref var body = ref character.CharacterBodyProperties;
        body.DetectMovementCollisions = collides;
        body.DecollideFromOverlaps = collides;
    }
}

/// <summary>
/// The order matters: the processors listed here run first, and the velocity they set is then
/// cleared. One that adds dynamic velocity and is missing from the list could run later and still
/// move the character.
/// </summary>
[AfterLocoProcessor(
    typeof(GravityProcessor),
    typeof(LocomotionProcessor),
    typeof(HitReactionProcessor),
    typeof(IntercharacterProcessor),
    typeof(WallJumpProcessor),
    typeof(JumpProcessor),
    typeof(WallRunProcessor)
)]
public readonly struct DisableDynamicMovementProcessor : ILocoProcessor
{
    public static LocoFeatureMask Mask => LocoFeatureMask.DisableDynamicMovement;

    /// <summary>
    /// The kinematic velocity is kept, so movement of that kind goes on.
    /// </summary>
    public static void Update(CharacterAspect character, in WorldContext world) =>
        character.KinematicAndDynamicMovementData.DynamicVelocity = default;
}

public readonly struct DisablePickupInteractionProcessor : ILocoProcessor
{
    public static LocoFeatureMask Mask => LocoFeatureMask.DisablePickupInteraction;

    public static void OnStart(CharacterAspect character, in WorldContext world) =>
        character.ItemPickupInteractionComponentData = new ItemPickupInteractionComponent
        {
            DisableCollection = true,
            DisableDropping = true,
        };

    /// <summary>
    /// Resets the whole component, so anything else set in it during the state is lost too.
    /// </summary>
    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.ItemPickupInteractionComponentData = default;
}

public readonly struct ItemUsingProcessor : ILocoProcessor
{
    public static LocoFeatureMask Mask => LocoFeatureMask.ItemUsing;

    /// <summary>
    /// The tick marks when the use began; outside the state it is back at its default.
    /// </summary>
    public static void OnStart(CharacterAspect character, in WorldContext world) =>
        character.ActiveItem.Triggered = world.CurrentTick;

    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.ActiveItem.Triggered = default;
}

public readonly struct ItemVisualInactiveProcessor : ILocoProcessor
{
    public static LocoFeatureMask Mask => LocoFeatureMask.ItemVisualInactive;

    public static void OnStart(CharacterAspect character, in WorldContext world) =>
        character.ActiveItem.Status = ItemStatus.Inactive;

    /// <summary>
    /// The item becomes active whatever its status was before the state.
    /// </summary>
    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.ActiveItem.Status = ItemStatus.Active;
}

/// <summary>Ends the taunt when the state is left.</summary>
public readonly struct PlayCustomizationProcessor : ILocoProcessor
{
    public static LocoFeatureMask Mask => LocoFeatureMask.PlayCustomization;

    /// <summary>
    /// Just the end is handled here; the start tick has to be set elsewhere.
    /// </summary>
    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.CharacterTauntData.StartTick = default;
}
