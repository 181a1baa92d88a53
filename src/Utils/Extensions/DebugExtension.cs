using System.Globalization;
using System.Numerics;
using Engine.Maths;
using Engine.Rendering;

namespace Pexa.Utils.Extensions;

/// <summary>Draws debug lines that stay for some seconds. With a duration of 0 they stay for one frame.</summary>
public static class DebugExtension
{
    const float HeadLength = 0.35f,
        HeadWidth = 0.12f,
        DigitWidth = 0.5f,
        DigitStep = 0.7f;

    /// <summary>Strokes of the digits 0 to 9, as lists of point indices. Points 0 and 1 are at the top, 2 and 3 in the
    /// middle, 4 and 5 at the bottom.</summary>
    static readonly string[] Strokes =
    [
        "01540",
        "15",
        "013245",
        "0132354",
        "02315",
        "102354",
        "104532",
        "015",
        "2015423",
        "320154",
    ];

    public static void DebugArrow(
        this DebugLines lines,
        Vector3 origin,
        Vector3 direction,
        Color color,
        float duration = 0
    )
    {
        var tip = origin + direction;
        var forward = direction.NormalizeOrZero();
        var side = Vector3.Cross(Vector3.UnitY, forward).NormalizeOrZero() * HeadWidth;
        lines.DebugLine(origin, tip, color, duration);
        lines.DebugLine(tip, tip - forward * HeadLength + side, color, duration);
        lines.DebugLine(tip, tip - forward * HeadLength - side, color, duration);
    }

    /// <summary>Draws an upright number at a position, readable when looking along Z. The size is its height.</summary>
    public static void DrawNumber(
        this DebugLines lines,
        Vector3 position,
        int number,
        Color color,
        float duration = 0,
        float size = 1
    )
    {
        foreach (var sign in number.ToString(CultureInfo.InvariantCulture))
        {
            var stroke = sign == '-' ? "23" : Strokes[sign - '0'];
            for (var i = 1; i < stroke.Length; i++)
                lines.DebugLine(PointOf(stroke[i - 1] - '0'), PointOf(stroke[i] - '0'), color, duration);
            position.X += DigitStep * size;
        }

        Vector3 PointOf(int point) => position + new Vector3(point % 2 * DigitWidth, 1 - point / 2 * 0.5f, 0) * size;
    }

    public static void DebugLine(this DebugLines lines, Vector3 from, Vector3 to, Color color, float duration = 0)
    {
        var previousColor = lines.Color;
        lines.Color = color;
        lines.Add(from, to, duration);
        lines.Color = previousColor;
    }
}
