namespace Pexa.Meta.Quality;

public sealed class QualitySettings
{
    /// <summary>The presets by name, from the cheapest to the most expensive.</summary>
    public Dictionary<string, QualityPreset> Presets { get; set; } = [];

    /// <summary>Names of presets by the model of the machine, in lower case.</summary>
    public Dictionary<string, string> DevicesPreset { get; set; } = [];

    public List<PresetCondition> Conditions { get; set; } = [];

    /// <summary>How many frames per second below the target make a round count as too slow.</summary>
    public int DownGradeTolerance { get; set; }

    /// <summary>How many frames per second above the target make a round count as fast enough for a higher
    /// preset.</summary>
    public int UpGradeTolerance { get; set; }

    public bool EnableAutoCorrector { get; set; }
}

/// <summary>The machines for which a preset is used. Conditions that are blank or 0 are always met.</summary>
public sealed record PresetCondition(
    int Priority,
    string PresetName,
    string? OperatingSystem,
    string? Gpu,
    string? Cpu,
    int ProcessorCount,
    int SystemMemorySize
)
{
    public bool IsMatch() =>
        (
            string.IsNullOrWhiteSpace(OperatingSystem)
            || OperatingSystem.Equals($"{Device.Platform}", StringComparison.OrdinalIgnoreCase)
        )
        && ContainsOrAny(Device.Graphics.Name, Gpu)
        && ContainsOrAny(Device.ProcessorType, Cpu)
        && Device.ProcessorCount >= ProcessorCount
        && Device.MemoryMB >= SystemMemorySize;

    static bool ContainsOrAny(string text, string? part) =>
        string.IsNullOrWhiteSpace(part) || text.Contains(part, StringComparison.OrdinalIgnoreCase);
}

public readonly record struct ResolutionDefinition(int Width, int Height);

/// <summary>The values that the video settings offer.</summary>
/// <param name="ResolutionValues">Used where the screen doesn't report its resolutions.</param>
public sealed record QualityConstantSettings(
    float[] RenderScaleValues,
    int[] FpsValues,
    ResolutionDefinition[] ResolutionValues
);
