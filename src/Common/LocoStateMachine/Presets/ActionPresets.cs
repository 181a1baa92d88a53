namespace Pexa.Common.LocoStateMachine.Presets;

public struct PauseTargetSelectionPreset
{
    /// <summary>Seconds until the pause begins.</summary>
    public float PauseDelay;

    /// <summary>Duration in seconds. With 0, there is no pause.</summary>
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
