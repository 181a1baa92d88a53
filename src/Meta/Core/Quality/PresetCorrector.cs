using Pexa.Messages;

namespace Pexa.Meta.Quality;

/// <summary>Changes this machine's quality preset to the next lower one after a slow round, and to the next higher one
/// after a very fast round. The change counts from the next start, so that the picture stays the same during a
/// match.</summary>
public sealed class PresetCorrector(
    IAppSettings<QualitySettings> settings,
    IPresetPersistantStorage storage,
    AutoPresetDetector detector,
    QualitySetter setter
)
{
    /// <summary>The name of the preset that the last correction has replaced; empty if it has changed
    /// nothing.</summary>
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

        var current = detector.GetBestPreset();
        if (milliseconds > 1000f / (target - Settings.DownGradeTolerance))
            StepTo(current.LowerPreset, "Downgrade");
        else if (milliseconds < 1000f / (target + Settings.UpGradeTolerance) && !IsAboveDetected)
            StepTo(current.HigherPreset, "Upgrade");
        else
            Log.Info($"[QUALITY] Preset not changed. Performance is good: {milliseconds}");
    }

    /// <summary>Whether the preset is already higher than the one that was detected for the machine. It is never raised
    /// by more than one step.</summary>
    bool IsAboveDetected => detector.BestName == Settings.Presets[detector.DetectedName].HigherPreset;

    void StepTo(string name, string direction)
    {
        if (string.IsNullOrWhiteSpace(name))
            return;
        if (!Settings.Presets.ContainsKey(name))
        {
            Log.Error($"Preset not found: {name}");
            return;
        }
        OldPreset = detector.BestName;
        storage.SetPreset(name);
        Log.Info($"[QUALITY] {direction} preset: {name}");
    }
}
