/*
 * Evaluates a colour gradient at a given time. Colour and alpha have separate keys, so each is
 * searched on its own and Evaluate joins the results. Both searches expect keys in ascending order
 * of time. Gamma colours are converted to linear before blending and back afterwards, so halfway
 * from black to white gives about 0.735 and not 0.5.
 */
namespace Pexa.Common.LocoStateMachine.Serialization;

public readonly record struct GradientColorKey(Vector4 Color, float Time);

public readonly record struct GradientAlphaKey(float Alpha, float Time);

public enum GradientMode
{
    Blend,
    Fixed,
    PerceptualBlend,
}

public enum ColorSpace
{
    Uninitialized = -1,
    Gamma,
    Linear,
}

/// <summary>An authored colour gradient. Colours are blended in linear space. With modes other than Blend, the colour
/// is that of the key on the left. Alpha is always blended.</summary>
public sealed class GradientBlob(
    GradientColorKey[] colorKeys,
    GradientAlphaKey[] alphaKeys,
    GradientMode mode = GradientMode.Blend,
    ColorSpace colorSpace = ColorSpace.Gamma
)
{
    /// <summary>
    /// The W that EvaluateColor returns is replaced here. Without any keys the result is opaque
    /// black, as colour falls back to zero and alpha to 1.
    /// </summary>
    public Vector4 Evaluate(float time) => EvaluateColor(time) with { W = EvaluateAlpha(time) };

    public Vector4 EvaluateColor(float time)
    {
        if (colorKeys.Length == 0)
            return Vector4.Zero;
        // Starts at 1 so that there is a key on the left even for a time before the first key;
        // Share then clamps to 0.
        var right = 1;
        while (right < colorKeys.Length && !(time <= colorKeys[right].Time))
            right++;
        var (from, to) =
            right < colorKeys.Length ? (colorKeys[right - 1], colorKeys[right]) : (colorKeys[0], colorKeys[^1]);
        var a = ConvertColorToLinear(from.Color, colorSpace);
        var b = ConvertColorToLinear(to.Color, colorSpace);
        return ConvertColorFromLinear(
            mode == GradientMode.Blend ? a + (b - a) * Share(time, from.Time, to.Time) : a,
            colorSpace
        );
    }

    public float EvaluateAlpha(float time)
    {
        if (alphaKeys.Length == 0)
            return 1;
        var right = 1;
        while (right < alphaKeys.Length && !(time <= alphaKeys[right].Time))
            right++;
        // Past the last key, the pair is the first and the last key. The share is then clamped to
        // 1, which gives the last alpha. A single key serves as both ends.
        var (from, to) =
            right < alphaKeys.Length ? (alphaKeys[right - 1], alphaKeys[right]) : (alphaKeys[0], alphaKeys[^1]);
        return from.Alpha + (to.Alpha - from.Alpha) * Share(time, from.Time, to.Time);
    }

    /// <summary>
    /// Only Gamma is converted, and its alpha becomes 1. Colours of other spaces pass through
    /// unchanged, with their alpha.
    /// </summary>
    public static Vector4 ConvertColorToLinear(Vector4 color, ColorSpace colorSpace) =>
        colorSpace != ColorSpace.Gamma
            ? color
            : new Vector4(ToLinear(color.X), ToLinear(color.Y), ToLinear(color.Z), 1);

    public static Vector4 ConvertColorFromLinear(Vector4 color, ColorSpace colorSpace) =>
        colorSpace != ColorSpace.Gamma ? color : new Vector4(ToGamma(color.X), ToGamma(color.Y), ToGamma(color.Z), 1);

    static float Share(float time, float from, float to)
    {
        // Two keys at the same time give 0/0 when evaluated at that time. The NaN becomes 1, so
        // the right key wins.
        var share = (time - from) / (to - from);
        return float.IsNaN(share) ? 1 : Math.Clamp(share, 0, 1);
    }

    /// <summary>
    /// The sRGB curve, with a straight piece near black. ToGamma is its inverse, and its limit is
    /// this one divided by 12.92: 0.04045 / 12.92 is about 0.0031308. Change both together.
    /// </summary>
    static float ToLinear(float value) =>
        value <= 0.04045f ? value / 12.92f : (float)Math.Pow((value + 0.055f) / 1.055f, 2.4f);

    static float ToGamma(float value) =>
        value <= 0.0031308f ? value * 12.92f : 1.055f * (float)Math.Pow(value, 1 / 2.4f) - 0.055f;
}
