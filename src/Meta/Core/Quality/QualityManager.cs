namespace Pexa.Meta.Quality;

/// <summary>Matches ("core") are drawn with the chosen preset. The menus ("meta") are cheap, and never look worse than
/// "High".</summary>
public interface IQualityManager
{
    void SetCorePreset(QualityPreset preset);

    /// <summary>Those that are offered on this kind of machine.</summary>
    IReadOnlyList<QualityPreset> GetPresets();

    void SetCoreMode();
    void SetMetaMode();
}

public sealed class QualityManager(
    AutoPresetDetector detector,
    QualitySetter setter,
    IAppSettings<QualitySettings> settings
) : IQualityManager
{
    const string MetaPreset = "High";

    QualityPreset? _corePreset;
    bool _isCoreMode;

    public IReadOnlyList<QualityPreset> GetPresets() =>
        [.. settings.Settings.Presets.Values.Where(preset => Device.IsMobile ? preset.Mobile : preset.PC)];

    public void SetCorePreset(QualityPreset preset)
    {
        _corePreset = preset;
        Apply();
    }

    public void SetCoreMode()
    {
        _isCoreMode = true;
        Apply();
    }

    public void SetMetaMode()
    {
        _isCoreMode = false;
        Apply();
    }

    void Apply()
    {
        var core = _corePreset ??= detector.GetBestPreset();
        setter.SetQuality(
            _isCoreMode ? core : core.SetMinimalTo(settings.Settings.Presets.GetValueOrDefault(MetaPreset, core))
        );
    }
}
