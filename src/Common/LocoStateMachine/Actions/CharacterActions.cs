/*
 * Holds actions that act on the character that runs them. Run, from the handler interfaces,
 * fetches the components by reference and the preset by key, and Execute then writes straight into
 * the components, so a later action in the same tick sees the change. The effect action differs:
 * it creates a new entity and therefore records that in the command buffer. Start and end times
 * are stored as ticks taken from the world context.
 */
namespace Pexa.Common.LocoStateMachine.Actions;

/// <summary>Adds a push to the character's next movement. Several pushes in a tick add up.</summary>
public struct AddVelocityActionHandler
    : IActionHandlerWithPreset<
        AddVelocityActionHandler,
        LocalTransform,
        ExternalMovementDataComponent,
        AddVelocityPreset
    >
{
    /// <summary>
    /// The preset's velocity is relative to the character, so it is turned into the world's
    /// directions before it is added.
    /// </summary>
    public static void Execute(
        ref LocalTransform transform,
        ref ExternalMovementDataComponent movement,
        in AddVelocityPreset preset,
        in StateMachineContext context
    ) => movement.ExternalVelocity += transform.TransformDirection(preset.Velocity);
}

// The next three actions drop a remembered button press, so that it doesn't trigger anything else.

public struct ResetJumpInputBufferActionHandler
    : IActionHandler<ResetJumpInputBufferActionHandler, GeneralInputComponent>
{
    /// <summary>
    /// Only the jump is forgotten; a buffered attack or crouch in the same component stays.
    /// </summary>
    public static void Execute(ref GeneralInputComponent input, in StateMachineContext context) =>
        input.BufferedJumpStartTick = default;
}

public struct ResetAttackInputBufferActionHandler
    : IActionHandler<ResetAttackInputBufferActionHandler, GeneralInputComponent>
{
    public static void Execute(ref GeneralInputComponent input, in StateMachineContext context) =>
        input.BufferedAttackStartTick = default;
}

public struct ResetCrouchInputBufferActionHandler
    : IActionHandler<ResetCrouchInputBufferActionHandler, GeneralInputComponent>
{
    public static void Execute(ref GeneralInputComponent input, in StateMachineContext context) =>
        input.BufferedCrouchStartTick = default;
}

public struct HeatActionHandler : IActionHandlerWithPreset<HeatActionHandler, HeatComponent, AddHeatPreset>
{
    public static void Execute(ref HeatComponent heat, in AddHeatPreset preset, in StateMachineContext context)
    {
        // With heat 80, a change of 30 and a maximum of 100, the sum of 110 becomes 100. A
        // negative change cools: 10 - 25 gives -15, which ends as 0.
        var sum = heat.Heat + preset.HeatValueChangeFromAction;
        // The maximum belongs to this action's preset. Heat that is already above it is pulled
        // down to it, even by a change of 0.
        heat.Heat = sum < preset.MaxHeatFromAction ? sum : preset.MaxHeatFromAction;
        // Runs after the cap, so a negative maximum gives 0 too. The negated test would also turn
        // NaN into 0, which a "<= 0" test would not.
        if (!(heat.Heat > 0))
            heat.Heat = 0;
    }
}

/// <summary>
/// The preset is the new health itself and not a difference. It is stored without limits and
/// without a damage request.
/// </summary>
public struct SetHealthActionHandler : IActionHandlerWithPreset<SetHealthActionHandler, Health, float>
{
    public static void Execute(ref Health health, in float preset, in StateMachineContext context) =>
        health.Hp = preset;
}

public struct ResetHitReactionData : IActionHandler<ResetHitReactionData, HitReactionComponent>
{
    public static void Execute(ref HitReactionComponent hit, in StateMachineContext context) => hit.Reset();
}

public struct DisableCollisionsActionHandler : IActionHandler<DisableCollisionsActionHandler, PhysicsCollider>
{
    public static void Execute(ref PhysicsCollider collider, in StateMachineContext context)
    {
        // The character gets a collider of its own first, so that the empty filter doesn't reach
        // others that share the collider. Without one, nothing changes.
        if (collider.MakeUnique(context.TargetEntity) is { } ownCollider)
            ownCollider.Filter = CollisionFilter.Zero;
    }
}

public struct EnableCollisionsActionHandler
    : IActionHandler<EnableCollisionsActionHandler, ColliderInfo, PhysicsCollider>
{
    public static void Execute(ref ColliderInfo info, ref PhysicsCollider collider, in StateMachineContext context)
    {
        if (collider.MakeUnique(context.TargetEntity) is not { } ownCollider)
            return;
        // DisableCollisionsActionHandler overwrites the filter without saving it, so the normal
        // one has to come from ColliderInfo.
        ownCollider.Filter = info.CharacterCollisionFilter;
        FighterParts.RestoreHitBoxes(ownCollider);
    }
}

public struct ColorFillActionHandler
    : IActionHandlerWithPreset<ColorFillActionHandler, ColorFillComponent, ColorFillPreset>
{
    public static void Execute(ref ColorFillComponent fill, in ColorFillPreset preset, in StateMachineContext context)
    {
        // Only the start and the preset's id are stored. A second fill replaces the first and
        // starts again from the current tick.
        fill.StartTick = context.WorldContext.CurrentTick;
        fill.Hash = preset.PresetId;
    }
}

public struct DropTurnAngleHandler : IActionHandler<DropTurnAngleHandler, CharacterBodyRotationComponent>
{
    public static void Execute(ref CharacterBodyRotationComponent body, in StateMachineContext context) =>
        body.TurnAngle = 0;
}

/// <summary>Sets the description for a death within the next moments.</summary>
public struct DeathCardOverrideActionHandler
    : IActionHandlerWithPreset<DeathCardOverrideActionHandler, DeathInfoOverride, OverrideDeathCardPreset>
{
    /// <summary>
    /// Tick is reckoned from now by the preset's TimeWindow. A later override replaces both index
    /// and tick, even if the earlier one is still running.
    /// </summary>
    public static void Execute(
        ref DeathInfoOverride death,
        in OverrideDeathCardPreset preset,
        in StateMachineContext context
    ) => death = new DeathInfoOverride { Index = preset.Index, Tick = context.WorldContext.TickIn(preset.TimeWindow) };
}

/// <summary>Keeps the character's selected target for a while. A pause without a duration ends the present
/// pause.</summary>
public struct TargetSelectionPauseActionHandler
    : IActionHandlerWithPreset<TargetSelectionPauseActionHandler, SelectedTarget, PauseTargetSelectionPreset>
{
    public static void Execute(
        ref SelectedTarget target,
        in PauseTargetSelectionPreset preset,
        in StateMachineContext context
    )
    {
        ref readonly var world = ref context.WorldContext;
        // A duration of 0 makes the begin invalid whatever the delay is, and this is how a pause
        // is ended.
        target.PauseBegin = preset.PauseDuration != 0 ? world.TickIn(preset.PauseDelay) : NetworkTick.Invalid;
        // The end is counted from the begin and not from now: a delay of 1 and a duration of 2 end
        // the pause 3 after the current tick.
        target.PauseEnd = world.TickAfter(target.PauseBegin, preset.PauseDuration);
    }
}

/// <summary>Plays an effect at the character's position.</summary>
public struct EffectSpawnActionHandler
    : IActionHandlerWithPreset<EffectSpawnActionHandler, LocalTransform, ImpactEffectActionPreset>
{
    /// <summary>
    /// preset.At supplies the request with its placement, and the rest is filled in here. The
    /// character is both the target and the associated entity, whether or not the effect is
    /// attached as a child.
    /// </summary>
    public static void Execute(
        ref LocalTransform transform,
        in ImpactEffectActionPreset preset,
        in StateMachineContext context
    ) =>
        context.CommandBuffer.Create(
            preset.At(transform) with
            {
                Target = context.TargetEntity,
                AssociatedWithEntity = context.TargetEntity,
                Start = context.WorldContext.CurrentTick,
                SpawnEffectsAsChild = preset.AsChild,
                UseBones = preset.UseBones,
                Bone = preset.Bone,
            }
        );
}
