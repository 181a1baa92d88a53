using Quorl;

namespace Pexa.Meta.Quality;

/// <summary>Stores the name of the quality preset that the last correction has chosen.</summary>
public interface IPresetPersistantStorage
{
    /// <summary>Returns the name; empty if there was no correction yet.</summary>
    string GetPreset();
    void SetPreset(string name);
}

public sealed class PresetPersistantStorage(PlayerPrefsBase prefs) : IPresetPersistantStorage
{
    const string Key = "quality_preset";

    public string GetPreset() => prefs.GetString(Key) ?? "";

    public void SetPreset(string name) => prefs.SetString(Key, name, saveNow: true);
}

public sealed class ConditionalsPresetProvider(IAppSettings<QualitySettings> settings)
{
    /// <summary>Returns the preset of the condition that this machine meets. If there are several, the one with the
    /// highest priority is used; conditions with a priority of 0 or below are ignored.</summary>
    public string? GetPreset()
    {
        Log.Info(
            $"[QUALITY] Detect preset by conditions. Device inf: operatingSystem: {Device.System}, "
                + $"graphicsDeviceName: {Device.Graphics.Name}, processorType: {Device.ProcessorType}, "
                + $"processorCount: {Device.ProcessorCount}, systemMemorySize: {Device.MemoryMB}"
        );
        return settings
            .Settings.Conditions.Where(condition => condition.Priority > 0 && condition.IsMatch())
            .MaxBy(condition => condition.Priority)
            ?.PresetName;
    }
}

/// <summary>Finds the quality preset for this machine: by the frame times of earlier matches, otherwise by the
/// machine's model, otherwise by its components.</summary>
public sealed class AutoPresetDetector(
    IAppSettings<QualitySettings> settings,
    IPresetPersistantStorage storage,
    ConditionalsPresetProvider conditions
)
{
    QualitySettings Settings => settings.Settings;

    /// <summary>The name of the preset before any correction. It is only determined once, since the machine doesn't
    /// change.</summary>
    string DetectedName => field ??= NameIfExists(Detect()) ?? Settings.Presets.Keys.Last();

    string BestName => NameIfExists(Settings.EnableAutoCorrector ? storage.GetPreset() : null) ?? DetectedName;

    public QualityPreset GetBestPreset() => Settings.Presets[BestName];

    string? Detect()
    {
        var model = Device.Model.ToLowerInvariant();
        if (Settings.DevicesPreset.TryGetValue(model, out var name))
        {
            Log.Info($"[QUALITY] Set preset {name} for device {model}");
            return name;
        }
        name = conditions.GetPreset();
        Log.Info($"[QUALITY] Auto preset: {name}");
        return name;
    }

    string? NameIfExists(string? name) => name != null && Settings.Presets.ContainsKey(name) ? name : null;
}
