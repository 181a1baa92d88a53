using System.Numerics;

namespace Engine.Rendering;

/// <summary>Something done to the finished picture of the world. It costs nothing while it is off.</summary>
public abstract class PictureEffect
{
    public bool Active { get; set; }
}

/// <summary>What is bright shines over its edges.</summary>
public sealed class Bloom : PictureEffect
{
    /// <summary>Brightness from 0 to 1 above which it begins.</summary>
    public float Threshold { get; set; } = 0.86f;

    public float Strength { get; set; } = 0.22f;
}

public sealed class WhiteBalance : PictureEffect
{
    /// <summary>From −1, bluer, to 1, warmer.</summary>
    public float Temperature { get; set; } = 0.1f;

    /// <summary>From −1, greener, to 1, more purple.</summary>
    public float Tint { get; set; }

    /// <summary>What red, green and blue are multiplied by.</summary>
    public Vector3 Factors =>
        new Vector3(1 + Temperature / 4, 1, 1 - Temperature / 4) + new Vector3(Tint, -Tint, Tint) / 8;
}

/// <summary>Factors of red, green and blue for the dark, the middling and the bright parts.</summary>
public sealed class ToneRanges : PictureEffect
{
    public Vector3 Shadows { get; set; } = new(0.96f, 0.95f, 1.08f);
    public Vector3 Midtones { get; set; } = Vector3.One;
    public Vector3 Highlights { get; set; } = new(1.02f, 1.01f, 0.98f);
}

/// <summary>For red, green and blue: what black becomes, how the middle bends (above 1 upwards), and what white becomes.</summary>
public sealed class LiftGammaGain : PictureEffect
{
    public Vector3 Lift { get; set; }
    public Vector3 Gamma { get; set; } = new(0.94f);
    public Vector3 Gain { get; set; } = new(1.02f);
}
