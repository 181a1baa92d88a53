using System.Numerics;
using Newtonsoft.Json;

namespace Engine.Rendering;

/// <summary>The quality settings that take long to change.</summary>
/// <param name="ShadowSize">Width and height of the sun's shadow map in pixels; a multiple of 16.</param>
/// <param name="Lamps">How many small lights can shine at a time, up to 4.</param>
/// <param name="Detail">Below 1, heroes are shown with coarser meshes at a shorter distance.</param>
public sealed record QualityLevel(string Name, int ShadowSize, int Lamps, float Detail);

/// <summary>How well and how fast a window draws. Changes show in the next frame, but for those of
/// <see cref="Keywords"/>.</summary>
public sealed class RenderSettings
{
    /// <summary>Keyword for shaders that read the shadow map only once per pixel, and leave out rim light and
    /// highlights.</summary>
    public const string LowShaders = "_SHADER_QUALITY_LOW";

    /// <summary>Keyword for shaders that read the shadow map only once per pixel.</summary>
    public const string MediumShaders = "_SHADER_QUALITY_MEDIUM";

    public const float SmallestScale = 0.25f;

    public static IReadOnlyList<QualityLevel> Levels { get; } =
    [new("Low", 512, 0, 0.8f), new("Medium", 1024, 2, 0.9f), new("High", 2048, 4, 1)];

    [JsonIgnore]
    public QualityLevel Level { get; private set; } = Levels[^1];

    /// <summary>The name of one of the <see cref="Levels"/>.</summary>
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

    /// <summary>Resolution of the world's picture as a share of the window's. Menus on the screen stay sharp.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>A second limit on the resolution, for width and height, set by whoever watches the frame times. The
    /// smaller of the two applies.</summary>
    public Vector2 DynamicScale { get; set; } = Vector2.One;

    /// <summary>When true, the window lowers <see cref="DynamicScale"/> while frames are slow, and raises it again
    /// later.</summary>
    public bool AdaptsScale { get; set; } = true;

    /// <summary>The greatest number of frames per second; 0 or less for the screen's own rate.</summary>
    public int TargetFrameRate { get; set; }

    /// <summary>How many of the largest versions of each texture are left out.</summary>
    public int SkippedMips { get; set; }

    /// <summary>Samples per pixel. 4 makes edges smooth; with 0, a cheaper pass blurs them afterwards.</summary>
    public int Samples { get; set; }

    /// <summary>Adds soft shadows where objects touch.</summary>
    public bool AmbientOcclusion { get; set; } = true;

    /// <summary>Keywords that are defined in all shaders of the world, to make them cheaper. After a change all of these
    /// are compiled anew. While somebody plays, this takes a second, or waits for the next loading screen.</summary>
    public HashSet<string> Keywords { get; set; } = [];

    public Bloom Bloom { get; set; } = new();
    public WhiteBalance WhiteBalance { get; set; } = new();
    public ToneRanges ToneRanges { get; set; } = new();
    public LiftGammaGain LiftGammaGain { get; set; } = new();

    /// <summary>How long the graphics card worked on each frame. Written by the window.</summary>
    [JsonIgnore]
    public FrameTimes GpuTimes { get; } = new();

    /// <summary>How long the main thread worked on each frame, without waiting for the screen.</summary>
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
