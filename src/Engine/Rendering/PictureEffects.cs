using System.Numerics;

namespace Engine.Rendering;

/// <summary>An effect on the finished picture of the world. It costs nothing while it is off.</summary>
public abstract class PictureEffect
{
    public bool Active { get; set; }
}

/// <summary>Makes bright areas glow beyond their edges.</summary>
public sealed class Bloom : PictureEffect
{
    /// <summary>Areas glow if they are brighter than this, from 0 to 1.</summary>
    public float Threshold { get; set; } = 0.86f;

    public float Strength { get; set; } = 0.22f;
}

public sealed class WhiteBalance : PictureEffect
{
    /// <summary>From −1, bluer, to 1, warmer.</summary>
    public float Temperature { get; set; } = 0.1f;

    /// <summary>From −1, greener, to 1, more purple.</summary>
    public float Tint { get; set; }

    /// <summary>The factors that red, green and blue are multiplied by.</summary>
    public Vector3 Factors =>
        new Vector3(1 + Temperature / 4, 1, 1 - Temperature / 4) + new Vector3(Tint, -Tint, Tint) / 8;
}

/// <summary>Factors of red, green and blue for the dark, the medium and the bright parts of the picture.</summary>
public sealed class ToneRanges : PictureEffect
{
    public Vector3 Shadows { get; set; } = new(0.96f, 0.95f, 1.08f);
    public Vector3 Midtones { get; set; } = Vector3.One;
    public Vector3 Highlights { get; set; } = new(1.02f, 1.01f, 0.98f);
}

/// <summary>Changes red, green and blue: <see cref="Lift"/> is what black becomes, <see cref="Gain"/> what white
/// becomes. A <see cref="Gamma"/> above 1 brightens medium tones.</summary>
public sealed class LiftGammaGain : PictureEffect
{
    public Vector3 Lift { get; set; }
    public Vector3 Gamma { get; set; } = new(0.94f);
    public Vector3 Gain { get; set; } = new(1.02f);
}
