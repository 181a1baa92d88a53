using Engine.Hosting;

namespace Pexa.Meta.Configs.Settings;

public sealed class GameSettings
{
    /// <summary>By the class of device.</summary>
    public Dictionary<string, CameraShakePreset> CameraShake { get; set; } = [];

    public sealed class CameraShakePreset
    {
        public float Multiplier { get; set; } = 1;
        public bool DefaultValue { get; set; } = true;
    }
}

public static class GameSettingsConfigHelper
{
    const string Preset = "Mobile";

    public static GameSettings.CameraShakePreset GetCameraShakePreset(this GameSettings settings)
    {
        if (settings.CameraShake.TryGetValue(Preset, out var preset))
            return preset;
        Log.Error($"There is no camera shake preset {Preset}");
        return settings.CameraShake.Values.FirstOrDefault() ?? new();
    }
}

public sealed record SensitivitySettings(SensitivitySettings.Range Gamepad, SensitivitySettings.Range Mobile)
{
    public sealed record Range(int Min, int Max);
}
