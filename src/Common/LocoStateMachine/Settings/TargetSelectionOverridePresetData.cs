namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>Preset for choosing targets by other rules while certain items are held.</summary>
public struct TargetSelectionOverridePresetData
{
    public ItemType[] ItemTypes;

    public NameHash<TargetSelectionPresetSingleton.Preset> Hash;
}
