namespace Kestro.DevConsole;

/// <summary>Settings for the look of the console.</summary>
public sealed class ConsoleSettings
{
    public ReactiveProperty<float> BackgroundTransparency { get; } = new(0.95f);
    public ReactiveProperty<bool> ShowFps { get; } = new();
    public ReactiveProperty<bool> ShowTimestamp { get; } = new(true);
}

[SettingCommand("Console")]
public sealed class ConsoleSettingsCommand(ConsoleSettings settings) : ConsoleCommand
{
    [Variable("Background Transparency", Min = 0.1, Max = 1)]
    public float BackgroundTransparency = 1;

    [Variable("Show FPS")]
    public bool ShowFPS;

    [Variable("Show Timestamp")]
    public bool ShowTimestamp;

    public override void InitDefaultVariableValue()
    {
        BackgroundTransparency = settings.BackgroundTransparency.Value;
        ShowFPS = settings.ShowFps.Value;
        ShowTimestamp = settings.ShowTimestamp.Value;
    }

    public void OnVariableChanged_BackgroundTransparency() =>
        settings.BackgroundTransparency.Value = BackgroundTransparency;

    public void OnVariableChanged_ShowFPS() => settings.ShowFps.Value = ShowFPS;

    public void OnVariableChanged_ShowTimestamp() => settings.ShowTimestamp.Value = ShowTimestamp;
}
