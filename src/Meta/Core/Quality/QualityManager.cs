namespace Pexa.Meta.Quality;

/// <summary>Switches between the quality of matches ("core") and that of the menus ("meta"). Matches use the chosen
/// preset. The menus are cheap to draw, so they always use at least the preset "High".</summary>
public interface IQualityManager
{
    void SetCorePreset(QualityPreset preset);

    /// <summary>Returns the presets that are offered on this type of machine.</summary>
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
