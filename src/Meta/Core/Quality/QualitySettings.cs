namespace Pexa.Meta.Quality;

public sealed class QualitySettings
{
    /// <summary>By name, the cheapest first.</summary>
    public Dictionary<string, QualityPreset> Presets { get; set; } = [];

    /// <summary>Names of presets by the model of the machine, in lower case.</summary>
    public Dictionary<string, string> DevicesPreset { get; set; } = [];

    public List<PresetCondition> Conditions { get; set; } = [];

    /// <summary>So many frames a second below the target are too slow.</summary>
    public int DownGradeTolerance { get; set; }

    /// <summary>So many above it leave room for more.</summary>
    public int UpGradeTolerance { get; set; }

    public bool EnableAutoCorrector { get; set; }
}

/// <summary>Which machines get a preset. What is blank or 0 is not asked for.</summary>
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
        && Names(Device.Graphics.Name, Gpu)
        && Names(Device.ProcessorType, Cpu)
        && Device.ProcessorCount >= ProcessorCount
        && Device.MemoryMB >= SystemMemorySize;

    static bool Names(string text, string? part) =>
        string.IsNullOrWhiteSpace(part) || text.Contains(part, StringComparison.OrdinalIgnoreCase);
}

public readonly record struct ResolutionDefinition(int Width, int Height);

/// <summary>What the rows of the video settings offer.</summary>
public sealed record QualityConstantSettings(
    float[] RenderScaleValues,
    int[] FpsValues,
    ResolutionDefinition[] ResolutionValues
);
