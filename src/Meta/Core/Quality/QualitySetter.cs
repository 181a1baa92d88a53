using Engine.Rendering;
using Quorl;

namespace Pexa.Meta.Quality;

/// <summary>Applies a preset to the renderer, and to the preferences from which matches read their settings for cloth
/// and shadows.</summary>
/// <param name="render">The settings of the renderer; null if nothing is drawn, or if the command line has set the
/// quality.</param>
public sealed class QualitySetter(PlayerPrefsBase prefs, RenderSettings? render = null)
{
    public QualityPreset? LastPreset { get; private set; }

    public void SetQuality(QualityPreset preset)
    {
        if (preset == LastPreset)
            return;
        Log.Info($"[Quality] SET QUALITY TO: {preset}");
        LastPreset = preset;

        prefs.SetBool("_ENABLE_CLOTH", preset.EnableCloth);
        prefs.SetInt("_CLOTH_FREQUENCY", preset.ClothFrequency);
        prefs.SetInt("_CLOTH_MAX_SIMULATION_PER_FRAME", preset.ClothMaxSimulationPerFrame);
        prefs.SetBool("_ENABLE_DECAL_SHADOWS", preset.EnableDecalShadows);
        if (render != null)
            Apply(preset, render);
    }

    static void Apply(QualityPreset preset, RenderSettings render)
    {
        if (RenderSettings.Levels.Any(level => level.Name == preset.QualityLevel))
            render.LevelName = preset.QualityLevel;
        else
            Log.Error($"[Quality Level] FAILED TO CHANGE QUALITY LEVEL TO: {preset.QualityLevel} from {preset}");

        render.Scale = preset.RenderScale;
        render.TargetFrameRate = preset.TargerFrameRate;
        render.SkippedMips = TextureQuality.High - preset.TextureQuality;
        render.Samples = preset.Antialiasing == AntialiasingQuality.MSAA4X ? 4 : 0;
        render.SetKeyword(RenderSettings.LowShaders, preset.ShaderQuality == ShaderQuality.Low);
        render.SetKeyword(RenderSettings.MediumShaders, preset.ShaderQuality == ShaderQuality.Medium);

        render.AmbientOcclusion = preset.AmbientOcclusion;
        render.Bloom.Active = preset.Bloom;
        render.WhiteBalance.Active = preset.ColorCorrection;
        render.ToneRanges.Active = preset.ColorCorrection;
        render.LiftGammaGain.Active = preset.ColorCorrection;
    }
}
