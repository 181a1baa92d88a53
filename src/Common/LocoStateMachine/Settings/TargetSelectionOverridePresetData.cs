namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>Another choice of targets while certain items are held.</summary>
public struct TargetSelectionOverridePresetData
{
    public ItemType[] ItemTypes;

    public NameHash<TargetSelectionPresetSingleton.Preset> Hash;
}
