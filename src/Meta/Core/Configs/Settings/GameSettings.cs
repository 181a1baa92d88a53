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
    /// <summary>How far the camera turns at the two ends of a slider.</summary>
    public sealed record Range(int Min, int Max)
    {
        public float Clamp(float scale) => Math.Clamp(scale, Min, Max);

        public float FromPercent(int percent) => float.Lerp(Min, Max, Math.Clamp(percent / 100f, 0, 1));

        /// <summary>Rounded, so that a slider reads back as it was set.</summary>
        public int ToPercent(float scale) =>
            Min == Max ? 0 : (int)MathF.Round(100 * (Clamp(scale) - Min) / (Max - Min));
    }
}
