using Pexa.Messages;

namespace Pexa.Meta.Quality;

/// <summary>Stores the name of a lower quality preset after a slow round, and of a higher one after a very fast round. It
/// counts from the next start, so that the picture stays the same during a match.</summary>
public sealed class PresetCorrector(
    IAppSettings<QualitySettings> settings,
    IPresetPersistantStorage storage,
    ConditionalsPresetProvider conditions,
    QualitySetter setter
)
{
    /// <summary>The stored name that the last correction has replaced; empty if it has replaced none.</summary>
    public string OldPreset { get; private set; } = "";
    public bool IsPresetChanged => OldPreset != "";

    QualitySettings Settings => settings.Settings;

    public void Correct(RoundTechMetricAnalyticsData data)
    {
        if (!Settings.EnableAutoCorrector)
            return;
        OldPreset = "";
        var target = setter.LastPreset?.TargerFrameRate ?? 0;
        var milliseconds = data.Gpu.P95;
        var canJudge = milliseconds > 0 && target > Settings.DownGradeTolerance;
        if (!canJudge)
            return;

        // Only a stored preset is lowered, and the first one is stored by a fast round. A slow one before that is logged as
        // an error.
        if (milliseconds > 1000f / (target - Settings.DownGradeTolerance))
            Step("Downgrade", storage.GetPreset(), preset => preset.LowerPreset);
        else if (milliseconds < 1000f / (target + Settings.UpGradeTolerance))
            Step("Upgrade", conditions.GetPreset() ?? "", preset => preset.HigherPreset);
        else
            Log.Info($"[QUALITY] Preset not changed. Performance is good: {milliseconds}");
    }

    void Step(string direction, string from, Func<QualityPreset, string> next)
    {
        if (!Settings.Presets.TryGetValue(from, out var preset))
        {
            Log.Error($"Preset not found: {from}");
            return;
        }
        var name = next(preset);
        if (string.IsNullOrWhiteSpace(name))
            return;
        if (!Settings.Presets.ContainsKey(name))
        {
            Log.Error($"Preset not found: {name}");
            return;
        }
        OldPreset = storage.GetPreset();
        storage.SetPreset(name);
        Log.Info($"[QUALITY] {direction} preset: {name}");
    }
}
