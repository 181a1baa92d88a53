namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Whoever hits the character reads the preset of its state; nothing happens here.</summary>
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

/// <summary>Drops the character's own motion.</summary>
public readonly struct RagdollProcessor : ILocoProcessor
{
    public static LocoFeatureMask Mask => LocoFeatureMask.Ragdoll;

    public static void OnStart(CharacterAspect character, in WorldContext world) =>
        character.KinematicAndDynamicMovementData = default;
}
