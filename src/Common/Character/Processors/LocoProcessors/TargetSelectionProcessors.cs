namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Chooses targets by other rules while certain items are held.</summary>
public readonly struct TargetSelectionOverrideProcessor : ILocoProcessor<TargetSelectionOverridePresetData>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.OverrideTargetSelection;

    public static void Update(
        CharacterAspect character,
        in WorldContext world,
        in TargetSelectionOverridePresetData preset
    )
    {
        ref var target = ref character.OverrideTargetComponent;
        target.HasOverride = preset.ItemTypes.AsSpan().Contains(character.ActiveItem.Type);
        if (target.HasOverride)
            target.Hash = preset.Hash;
    }

    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.OverrideTargetComponent = default;
}

/// <summary>Prevents others from choosing the character as a target.</summary>
public readonly struct DisableEnemiesTargetSelection : ILocoProcessor
{
    public static LocoFeatureMask Mask => LocoFeatureMask.DisableEnemiesTargetSelection;

    public static void OnStart(CharacterAspect character, in WorldContext world) =>
        character.CombatTargetData.TargetDisabled = true;

    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.CombatTargetData.TargetDisabled = false;
}

/// <summary>Only enables the feature and its preset, by which the client's view turns the model.</summary>
public readonly struct BodyRotationProcessor : ILocoProcessor<FollowingAnimatorPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.BodyRotation;
}

/// <summary>Only enables the feature and its preset, by which the client's camera turns.</summary>
public readonly struct CameraTargetRecenter : ILocoProcessor<CameraTargetRecenterPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.CameraTargetRecenter;
}
