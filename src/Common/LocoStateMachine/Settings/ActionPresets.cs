namespace Pexa.Common.LocoStateMachine.Settings;

public struct AddVelocityPreset
{
    /// <summary>In the owner's own frame.</summary>
    public Vector3 Velocity;
}

public struct ColorFillPreset
{
    public NameHash<ColorFillPreset> PresetId;
}
