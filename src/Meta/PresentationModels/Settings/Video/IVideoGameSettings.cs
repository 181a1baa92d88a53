using Pexa.Meta.Quality;

namespace Pexa.Meta.PresentationModels;

public enum GraphicsSettingType
{
    WindowMode,
    Vsync,
    Resolution = 3,
    Textures,
    Shadows,
    AntiAliasing,
    Bloom,
    AmbientOcclusion,
    ColorCorrection,
    RenderScale,
    Fps,
}

/// <summary>As the player chooses it; <see cref="WindowMode"/> is the same to the window.</summary>
public enum PcWindowMode
{
    Window = WindowMode.Window,
    Fullscreen = WindowMode.Fullscreen,
    Borderless = WindowMode.Borderless,
}

/// <summary>Which of them each kind of machine offers.</summary>
public sealed record PlatformGraphicSettings(GraphicsSettingType[] MobileSettings, GraphicsSettingType[] PcSettings);

/// <summary>A whole number for each setting: a place in its list of options, or 1 for on.</summary>
public interface IVideoGameSettings : IResetSettings
{
    /// <summary>The preset that the settings amount to, counted from 1; 0 for none. At once, and on each change.</summary>
    IObservable<int> QualityPreset { get; }

    int PresetOptionsCount { get; }
    IReadOnlyList<GraphicsSettingType> AvailableSettings { get; }
    IReadOnlyList<ResolutionDefinition> ResolutionOptions { get; }
    IReadOnlyList<int> FpsOptions { get; }
    IReadOnlyList<float> RenderScaleOptions { get; }

    /// <summary>Counted from 1; 0 changes nothing.</summary>
    void SetQualityPreset(int presetIndex);

    IObservable<Unit> OnSettingUpdated(GraphicsSettingType type);

    /// <summary>Always one of its options, whatever is stored.</summary>
    int GetSetting(GraphicsSettingType type);

    void SetSetting(GraphicsSettingType type, int value);
}
