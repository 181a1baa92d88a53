namespace Pexa.Meta.Configs.Settings;

public sealed class GameSettings
{
    /// <summary>Presets by class of device.</summary>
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
    /// <summary>The camera's sensitivity at the lower and the upper end of a slider.</summary>
    public sealed record Range(int Min, int Max)
    {
        public float Clamp(float scale) => Math.Clamp(scale, Min, Max);

        public float FromPercent(int percent) => float.Lerp(Min, Max, Math.Clamp(percent / 100f, 0, 1));

        /// <summary>Converts a sensitivity to the position of the slider. It is rounded, so that the slider shows the
        /// same value that was set.</summary>
        public int ToPercent(float scale) =>
            Min == Max ? 0 : (int)MathF.Round(100 * (Clamp(scale) - Min) / (Max - Min));
    }
}
