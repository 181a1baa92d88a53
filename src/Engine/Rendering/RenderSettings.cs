using System.Numerics;
using Newtonsoft.Json;

namespace Engine.Rendering;

/// <summary>What is costly to change.</summary>
/// <param name="ShadowSize">Pixels of a side of the sun's shadow map; a multiple of 16.</param>
/// <param name="Lamps">Of up to four small lights, so many shine.</param>
/// <param name="Detail">Below 1 heroes turn into their coarser meshes sooner.</param>
public sealed record QualityLevel(string Name, int ShadowSize, int Lamps, float Detail);

/// <summary>How well and how fast a window draws. May be changed at any time, and shows in the next frame.</summary>
public sealed class RenderSettings
{
    /// <summary>Shaders take one look at the shadow map, and leave out rim light and highlights.</summary>
    public const string LowShaders = "_SHADER_QUALITY_LOW";

    /// <summary>Shaders take one look at the shadow map.</summary>
    public const string MediumShaders = "_SHADER_QUALITY_MEDIUM";

    public const float SmallestScale = 0.25f;

    public static IReadOnlyList<QualityLevel> Levels { get; } =
    [new("Low", 512, 0, 0.8f), new("Medium", 1024, 2, 0.9f), new("High", 2048, 4, 1)];

    [JsonIgnore]
    public QualityLevel Level { get; private set; } = Levels[^1];

    /// <summary>One of <see cref="Levels"/>, exactly as it is written there.</summary>
    public string LevelName
    {
        get => Level.Name;
        set =>
            Level =
                Levels.FirstOrDefault(level => level.Name == value)
                ?? throw new ArgumentException(
                    $"There is no quality level '{value}', only {string.Join(", ", Levels.Select(level => level.Name))}."
                );
    }

    /// <summary>Size of the world's picture as a share of the window's; menus on the screen stay sharp.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>A second limit, for width and height apart, for whoever watches the frame times. The smaller of the two holds.</summary>
    public Vector2 DynamicScale { get; set; } = Vector2.One;

    /// <summary>The window itself lowers <see cref="DynamicScale"/> where frames are slow, and raises it again.</summary>
    public bool AdaptsScale { get; set; } = true;

    /// <summary>Frames a second at most; 0 or less for as many as the screen shows.</summary>
    public int TargetFrameRate { get; set; }

    /// <summary>So many of the largest copies of each texture are not used.</summary>
    public int SkippedMips { get; set; }

    /// <summary>Samples a pixel: 4 smooths edges properly; with 0 a cheaper pass blurs them afterwards.</summary>
    public int Samples { get; set; }

    /// <summary>Soft shadows where things meet.</summary>
    public bool AmbientOcclusion { get; set; } = true;

    /// <summary>Defined in all shaders of the world. Another set has them all made anew.</summary>
    public HashSet<string> Keywords { get; set; } = [];

    public Bloom Bloom { get; set; } = new();
    public WhiteBalance WhiteBalance { get; set; } = new();
    public ToneRanges ToneRanges { get; set; } = new();
    public LiftGammaGain LiftGammaGain { get; set; } = new();

    /// <summary>Written by the window.</summary>
    [JsonIgnore]
    public FrameTimes GpuTimes { get; } = new();

    /// <summary>What the frames of a window took on the main thread, without waiting for the screen.</summary>
    [JsonIgnore]
    public FrameTimes CpuTimes { get; } = new();

    public void SetKeyword(string keyword, bool on) => _ = on ? Keywords.Add(keyword) : Keywords.Remove(keyword);

    public (int Width, int Height) PictureSize(int width, int height)
    {
        var share = Vector2.Clamp(
            Vector2.Min(new Vector2(Scale), DynamicScale),
            new Vector2(SmallestScale),
            Vector2.One
        );
        return (Math.Max(2, (int)(width * share.X)), Math.Max(2, (int)(height * share.Y)));
    }
}
