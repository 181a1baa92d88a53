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

/// <summary>The window modes that the player can select. The values are those of <see cref="WindowMode"/>.</summary>
public enum PcWindowMode
{
    Window = WindowMode.Window,
    Fullscreen = WindowMode.Fullscreen,
    Borderless = WindowMode.Borderless,
}

/// <summary>Configures which graphics settings are offered on mobile devices and on PCs.</summary>
public sealed record PlatformGraphicSettings(GraphicsSettingType[] MobileSettings, GraphicsSettingType[] PcSettings);

/// <summary>
/// The graphics settings. Each has an integer value: the index of an option in its list or, for a switch, 0 or 1.
/// </summary>
public interface IVideoGameSettings : IResetSettings
{
    /// <summary>
    /// The number of the quality preset that matches the present settings, counted from 1; 0 if none does. Fires at
    /// once and on each change.
    /// </summary>
    IObservable<int> QualityPreset { get; }

    int PresetOptionsCount { get; }
    IReadOnlyList<GraphicsSettingType> AvailableSettings { get; }
    IReadOnlyList<ResolutionDefinition> ResolutionOptions { get; }
    IReadOnlyList<int> FpsOptions { get; }
    IReadOnlyList<float> RenderScaleOptions { get; }

    /// <summary>Applies a quality preset. They are counted from 1; 0 changes nothing.</summary>
    void SetQualityPreset(int presetIndex);

    IObservable<Unit> OnSettingUpdated(GraphicsSettingType type);

    /// <summary>The value of a setting. It is always one of the available options, whatever is stored.</summary>
    int GetSetting(GraphicsSettingType type);

    void SetSetting(GraphicsSettingType type, int value);
}
