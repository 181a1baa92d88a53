namespace Pexa.Meta.Quality;

public enum ShaderQuality
{
    Low,
    Medium,
    High,
}

public enum TextureQuality
{
    Low,
    Medium,
    High,
}

public enum AntialiasingQuality
{
    None,
    FXAA,
    MSAA4X,
}

public sealed record QualityPreset
{
    /// <summary>Whether the preset is offered on a desktop.</summary>
    public bool PC { get; init; }

    /// <summary>Whether the preset is offered on a phone.</summary>
    public bool Mobile { get; init; }

    public float RenderScale { get; init; } = 1;
    public ShaderQuality ShaderQuality { get; init; }

    /// <summary>Frames per second; 0 or less for no limit.</summary>
    public int TargerFrameRate { get; init; }

    public bool EnableCloth { get; init; }
    public int ClothFrequency { get; init; }
    public int ClothMaxSimulationPerFrame { get; init; }

    /// <summary>The name of one of the engine's quality levels.</summary>
    public string QualityLevel { get; init; } = "";

    public bool EnableDecalShadows { get; init; }

    /// <summary>The name of the next lower preset; empty if there is none.</summary>
    public string LowerPreset { get; init; } = "";

    /// <summary>The name of the next higher preset; empty if there is none.</summary>
    public string HigherPreset { get; init; } = "";

    public TextureQuality TextureQuality { get; init; }
    public AntialiasingQuality Antialiasing { get; init; }
    public bool Bloom { get; init; }
    public bool AmbientOcclusion { get; init; }
    public bool ColorCorrection { get; init; }

    /// <summary>Returns a preset that has the better of the two values for each setting.</summary>
    public QualityPreset SetMinimalTo(QualityPreset other) =>
        this with
        {
            PC = other.PC,
            Mobile = other.Mobile,
            QualityLevel = other.QualityLevel,
            RenderScale = Math.Max(RenderScale, other.RenderScale),
            ShaderQuality = Max(ShaderQuality, other.ShaderQuality),
            TargerFrameRate = Math.Max(TargerFrameRate, other.TargerFrameRate),
            ClothFrequency = Math.Max(ClothFrequency, other.ClothFrequency),
            ClothMaxSimulationPerFrame = Math.Max(ClothMaxSimulationPerFrame, other.ClothMaxSimulationPerFrame),
            TextureQuality = Max(TextureQuality, other.TextureQuality),
            Antialiasing = Max(Antialiasing, other.Antialiasing),
            EnableCloth = EnableCloth || other.EnableCloth,
            EnableDecalShadows = EnableDecalShadows || other.EnableDecalShadows,
            Bloom = Bloom || other.Bloom,
            AmbientOcclusion = AmbientOcclusion || other.AmbientOcclusion,
            ColorCorrection = ColorCorrection || other.ColorCorrection,
        };

    static T Max<T>(T first, T other)
        where T : Enum => first.CompareTo(other) >= 0 ? first : other;
}
