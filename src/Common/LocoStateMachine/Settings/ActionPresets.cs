namespace Pexa.Common.LocoStateMachine.Settings;

public struct AddVelocityPreset
{
    /// <summary>Velocity in the owner's own space.</summary>
    public Vector3 Velocity;
}

public struct ColorFillPreset
{
    public NameHash<ColorFillPreset> PresetId;
}
