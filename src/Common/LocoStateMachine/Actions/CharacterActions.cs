namespace Pexa.Common.LocoStateMachine.Actions;

/// <summary>Pushes the character with its next movement. Pushes of one tick add up.</summary>
public struct AddVelocityActionHandler
    : IActionHandlerWithPreset<
        AddVelocityActionHandler,
        LocalTransform,
        ExternalMovementDataComponent,
        AddVelocityPreset
    >
{
    public static void Execute(
        ref LocalTransform transform,
        ref ExternalMovementDataComponent movement,
        in AddVelocityPreset preset,
        in StateMachineContext context
    ) => movement.ExternalVelocity += transform.TransformDirection(preset.Velocity);
}

// A press that was remembered is used up.

public struct ResetJumpInputBufferActionHandler
    : IActionHandler<ResetJumpInputBufferActionHandler, GeneralInputComponent>
{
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
        var sum = heat.Heat + preset.HeatValueChangeFromAction;
        heat.Heat = sum < preset.MaxHeatFromAction ? sum : preset.MaxHeatFromAction;
        if (!(heat.Heat > 0))
            heat.Heat = 0;
    }
}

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
        if (collider.MakeUnique(context.TargetEntity) is { } own)
            own.Filter = CollisionFilter.Zero;
    }
}

public struct EnableCollisionsActionHandler
    : IActionHandler<EnableCollisionsActionHandler, ColliderInfo, PhysicsCollider>
{
    public static void Execute(ref ColliderInfo info, ref PhysicsCollider collider, in StateMachineContext context)
    {
        if (collider.MakeUnique(context.TargetEntity) is not { } own)
            return;
        own.Filter = info.CharacterCollisionFilter;
        FighterParts.RestoreHitBoxes(own);
    }
}

public struct ColorFillActionHandler
    : IActionHandlerWithPreset<ColorFillActionHandler, ColorFillComponent, ColorFillPreset>
{
    public static void Execute(ref ColorFillComponent fill, in ColorFillPreset preset, in StateMachineContext context)
    {
        fill.StartTick = context.WorldContext.CurrentTick;
        fill.Hash = preset.PresetId;
    }
}

public struct DropTurnAngleHandler : IActionHandler<DropTurnAngleHandler, CharacterBodyRotationComponent>
{
    public static void Execute(ref CharacterBodyRotationComponent body, in StateMachineContext context) =>
        body.TurnAngle = 0;
}

/// <summary>A death within the next moments gets this description.</summary>
public struct DeathCardOverrideActionHandler
    : IActionHandlerWithPreset<DeathCardOverrideActionHandler, DeathInfoOverride, OverrideDeathCardPreset>
{
    public static void Execute(
        ref DeathInfoOverride death,
        in OverrideDeathCardPreset preset,
        in StateMachineContext context
    ) => death = new DeathInfoOverride { Index = preset.Index, Tick = context.WorldContext.TickIn(preset.TimeWindow) };
}

/// <summary>For a while the character looks for no other target. A pause without a duration ends the last.</summary>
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
        target.PauseBegin = preset.PauseDuration != 0 ? world.TickIn(preset.PauseDelay) : NetworkTick.Invalid;
        target.PauseEnd = world.TickAfter(target.PauseBegin, preset.PauseDuration);
    }
}

/// <summary>Plays an effect where the character stands.</summary>
public struct EffectSpawnActionHandler
    : IActionHandlerWithPreset<EffectSpawnActionHandler, LocalTransform, ImpactEffectActionPreset>
{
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
