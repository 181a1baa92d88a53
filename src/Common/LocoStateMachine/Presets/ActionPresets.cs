namespace Pexa.Common.LocoStateMachine.Presets;

public struct PauseTargetSelectionPreset
{
    /// <summary>0 pauses at once.</summary>
    public float PauseDelay;

    /// <summary>0 sets no pause.</summary>
    public float PauseDuration;
}

public struct ShakePreset
{
    public NameHash<ShakePresetBlob> Hash;
    public float ActionHandlerDelay;
}

public struct OverrideDeathCardPreset
{
    public int Index;
    public float TimeWindow;
}
