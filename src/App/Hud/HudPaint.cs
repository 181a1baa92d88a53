using System.Numerics;
using Engine.Rendering;

namespace Pexa.App.Hud;

/// <summary>How all of the display is painted: bold words with a thick rim, round plates, plain icons.</summary>
static class HudPaint
{
    public static readonly Color Ink = Color.Hex("#1c1b4a"),
        Sun = Color.Hex("#ffd531"),
        Pink = Color.Hex("#ff4f93"),
        Mint = Color.Hex("#35e0a1"),
        Sky = Color.Hex("#3fc1ff"),
        Red = Color.Hex("#ff4d4d"),
        Paper = Color.Hex("#fffdf5"),
        Plate = Color.Hex("#2b2a6be0");

    /// <summary>One for each hero of a full match; the first is the player's own.</summary>
    public static readonly Color[] Heroes =
    [
        Sun,
        Color.Hex("#ff5f6d"),
        Color.Hex("#3fc1ff"),
        Color.Hex("#35e0a1"),
        Color.Hex("#c77dff"),
        Color.Hex("#ff9a3c"),
        Color.Hex("#ff7ac8"),
        Color.Hex("#7ee8ff"),
        Color.Hex("#b6ef5a"),
        Color.Hex("#8f9bff"),
        Color.Hex("#ffb3a7"),
        Color.Hex("#e0e4ff"),
    ];

    static readonly string[] Places =
    [
        .. Enumerable
            .Range(0, 33)
            .Select(i =>
                i
                + (
                    i % 100 is 11 or 12 or 13
                        ? "th"
                        : (i % 10) switch
                        {
                            1 => "st",
                            2 => "nd",
                            3 => "rd",
                            _ => "th",
                        }
                )
            ),
    ];

    public static string Place(int place) => Places[Math.Clamp(place, 0, Places.Length - 1)];

    /// <summary>Text around the height of a point, like a sticker with a shadow.</summary>
    public static void Word(
        this Overlay overlay,
        string text,
        Vector2 at,
        float size,
        Color color,
        TextAlign align = TextAlign.Center,
        float alpha = 1
    )
    {
        if (alpha <= 0.01f || size < 1)
            return;
        var top = at - new Vector2(0, size * 0.6f);
        var rim = Ink.WithAlpha(alpha);
        // All of the rim first, or each letter's would cut into its neighbour.
        overlay.Text(text, top + new Vector2(0, size * 0.07f), size, rim, align, size * 0.15f, rim);
        overlay.Text(text, top, size, rim, align, size * 0.13f, rim);
        overlay.Text(text, top, size, color.WithAlpha(color.A * alpha), align);
    }

    /// <summary>A round plate around its middle.</summary>
    public static void Disc(
        this Overlay overlay,
        Vector2 middle,
        Vector2 size,
        Color color,
        float rim = 0,
        Color? rimColor = null,
        float angle = 0,
        float round = 999
    )
    {
        ref var item = ref overlay.Add();
        item.Position = middle - size / 2;
        item.Size = size;
        item.Color = color;
        item.Radius = round;
        item.Border = rim;
        item.BorderColor = rimColor ?? Paper;
        item.Angle = angle;
    }

    public static void Icon(
        this Overlay overlay,
        HudIcon icon,
        Vector2 middle,
        float size,
        Color? color = null,
        float angle = 0
    ) => overlay.Picture(HudIcons.Of(icon), middle - new Vector2(size / 2), new Vector2(size), color, angle: angle);

    /// <summary>0 to 1 with a swing over the end: things that pop up.</summary>
    public static float Pop(float t)
    {
        t = Math.Clamp(t, 0, 1) - 1;
        return 1 + 2.7f * t * t * t + 1.7f * t * t;
    }

    public static float Ease(float t) => (t = Math.Clamp(t, 0, 1)) * t * (3 - 2 * t);
}
