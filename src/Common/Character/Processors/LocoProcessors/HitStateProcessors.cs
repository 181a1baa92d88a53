namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Only enables the feature and its preset, which the attacker's systems read.</summary>
public readonly struct HitInvincibilityProcessor : ILocoProcessor<HitInvincibilityPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.HitInvincibility;
}

public readonly struct KnockoutProcessor : ILocoProcessor
{
    public static LocoFeatureMask Mask => LocoFeatureMask.Knockout;

    public static void OnStart(CharacterAspect character, in WorldContext world) =>
        character.Knockout = new Knockout { IsKnockedOut = true, Tick = world.CurrentTick };

    public static void OnFinish(CharacterAspect character, in WorldContext world) => character.Knockout = default;
}

/// <summary>Stops the character's own movement when the character goes limp.</summary>
public readonly struct RagdollProcessor : ILocoProcessor
{
    public static LocoFeatureMask Mask => LocoFeatureMask.Ragdoll;

    public static void OnStart(CharacterAspect character, in WorldContext world) =>
        character.KinematicAndDynamicMovementData = default;
}
