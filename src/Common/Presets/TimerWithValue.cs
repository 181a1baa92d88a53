namespace Pexa.Presets;

/// <summary>A timer and a time in seconds.</summary>
public readonly struct TimerWithValue(Ref timer, float value)
{
    public readonly Ref Timer = timer;
    public readonly float Value = value;
}
