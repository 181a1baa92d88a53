/*
 * Finds the colour at a time by searching for the first key at or after it and mixing that key
 * with the one before. Opacities go through a search of their own and join at the end. An unsorted
 * array would stop either search at the wrong key.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

public enum GradientMode
{
    Blend,
    /// <summary>
    /// A key's value holds from just after the previous key up to its own time: with red at 0.3 and
    /// blue at 1, 0.3 gives red and 0.31 blue.
    /// </summary>
    Steps,
}

/// <summary>How colours are mixed: as their written values, or as light, which avoids a dark stretch between strong
/// colours.</summary>
public enum ColorSpace
{
    Screen,
    Linear,
}

/// <summary>Colours and opacities that change between the times 0 and 1. Keys are sorted by time.</summary>
public sealed record Gradient(
    Gradient.ColorKey[] Colors,
    Gradient.AlphaKey[]? Alphas = null,
    GradientMode Mode = GradientMode.Blend,
    ColorSpace Space = ColorSpace.Screen
)
{
    public readonly record struct ColorKey(Color Color, float Time);

    public readonly record struct AlphaKey(float Alpha, float Time);

    public static Gradient Between(Color from, Color to) => new([new(from, 0), new(to, 1)]);

    public Color At(float time)
    {
        var color = Color.White;
        for (var i = 0; i < Colors.Length; i++)
        {
            if (Colors[i].Time < time && i < Colors.Length - 1)
                continue;
            color =
                i == 0 || Mode == GradientMode.Steps
                    ? Colors[i].Color
                    : Mix(Colors[i - 1].Color, Colors[i].Color, Share(Colors[i - 1].Time, Colors[i].Time, time));
            break;
        }
        // Alpha keys replace the opacity of the colour keys instead of scaling it.
        return Alphas == null ? color : color.WithAlpha(AlphaAt(time));
    }

    /// <summary>
    /// Halfway from black to white, Screen gives 0.5 and Linear √0.5, about 0.71. Opacity is mixed
    /// plainly in both.
    /// </summary>
    Color Mix(Color from, Color to, float share) =>
        Space == ColorSpace.Screen
            ? Color.Lerp(from, to, share)
            : Vector4.SquareRoot(Vector4.Lerp((Vector4)from * from, (Vector4)to * to, share)) with
            {
                W = float.Lerp(from.A, to.A, share),
            };

    float AlphaAt(float time)
    {
        for (var i = 0; i < Alphas!.Length; i++)
            if (Alphas[i].Time >= time || i == Alphas.Length - 1)
                return i == 0 || Mode == GradientMode.Steps
                    ? Alphas[i].Alpha
                    : float.Lerp(Alphas[i - 1].Alpha, Alphas[i].Alpha, Share(Alphas[i - 1].Time, Alphas[i].Time, time));
        return 1;
    }

    /// <summary>
    /// Keys at the same time give 1, the later key, instead of a division by zero.
    /// </summary>
    static float Share(float from, float to, float at) => to <= from ? 1 : Math.Clamp((at - from) / (to - from), 0, 1);
}
