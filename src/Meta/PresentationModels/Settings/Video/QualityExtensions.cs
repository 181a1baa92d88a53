/*
 * Compares quality presets setting by setting, and separates the settings of the window from those
 * that a preset contains. The comparison of a list skips the window settings and stops at the
 * first difference; with nothing left to compare, the presets count as equal.
 */
using Pexa.Meta.Quality;

namespace Pexa.Meta.PresentationModels;

public static class QualityExtensions
{
    /// <summary>
    /// VideoGameSettings also splits its settings by this list: a type added here is no longer
    /// stored as part of the quality.
    /// </summary>
    static readonly GraphicsSettingType[] NonPreset =
    [
        GraphicsSettingType.WindowMode,
        GraphicsSettingType.Resolution,
        GraphicsSettingType.Vsync,
    ];

    /// <summary>Whether the setting belongs to the window, and not to a quality preset.</summary>
    public static bool IsOfWindow(this GraphicsSettingType type) => NonPreset.Contains(type);

    /// <summary>Whether two presets have equal values for the given settings.</summary>
    public static bool CompareQuality(
        this QualityPreset preset,
        QualityPreset other,
        IEnumerable<GraphicsSettingType> settings
    ) => settings.Where(type => !type.IsOfWindow()).All(type => CompareQuality(preset, other, type));

    public static bool CompareQuality(this QualityPreset preset, QualityPreset other, GraphicsSettingType type)
    {
        switch (type)
        {
            case GraphicsSettingType.Textures:
                return preset.TextureQuality == other.TextureQuality;
            case GraphicsSettingType.Shadows:
                return preset.ShaderQuality == other.ShaderQuality;
            case GraphicsSettingType.AntiAliasing:
                return preset.Antialiasing == other.Antialiasing;
            case GraphicsSettingType.Bloom:
                return preset.Bloom == other.Bloom;
            case GraphicsSettingType.AmbientOcclusion:
                return preset.AmbientOcclusion == other.AmbientOcclusion;
            case GraphicsSettingType.ColorCorrection:
                return preset.ColorCorrection == other.ColorCorrection;
            case GraphicsSettingType.RenderScale:
                return CompareFloat(preset.RenderScale, other.RenderScale);
            case GraphicsSettingType.Fps:
                return preset.TargerFrameRate == other.TargerFrameRate;
            // A type without a case is logged and counts as equal, so it can't prevent a match.
            default:
                Log.Error($"Setting {type} is not part of preset");
                return true;
        }
    }

    /// <summary>
    /// Tolerates rounding: 0.7 and 0.700001 are equal, 0.7 and 0.71 are not.
    /// </summary>
    static bool CompareFloat(float a, float b) => MathF.Abs(a - b) < 1e-5f;
}
