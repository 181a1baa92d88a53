using Quorl;

namespace Pexa.Meta.Quality;

/// <summary>The name that the last correction came to.</summary>
public interface IPresetPersistantStorage
{
    /// <summary>Empty before the first.</summary>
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
    /// <summary>Of the conditions that this machine meets, the first with the highest priority above 0.</summary>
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

/// <summary>The preset for this machine: as matches have shown, else by its model, else by what it is made
/// of.</summary>
public sealed class AutoPresetDetector(
    IAppSettings<QualitySettings> settings,
    IPresetPersistantStorage storage,
    ConditionalsPresetProvider conditions
)
{
    QualitySettings Settings => settings.Settings;

    /// <summary>Before any correction. It is found once: the machine stays the same.</summary>
    public string DetectedName => field ??= Known(Detect()) ?? Settings.Presets.Keys.Last();

    public string BestName => Known(Settings.EnableAutoCorrector ? storage.GetPreset() : null) ?? DetectedName;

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

    string? Known(string? name) => name != null && Settings.Presets.ContainsKey(name) ? name : null;
}
