/*
 * Paints each icon into a texture the first time it is asked for and hands out that same texture
 * from then on. Of looks into made and, on a miss, has Draw parse the path from Shape and paint it
 * with Skia. The cache is a plain dictionary without a lock, so calls to Of must not overlap on
 * several threads.
 */
using Engine.Rendering;
using SkiaSharp;

namespace Pexa.App.Hud;

enum HudIcon
{
    Clock,
    Flag,
    Star,
    Crown,
    Bonk,
    Skull,
    Tick,
    Cross,
    Arrow,
    Heart,
}

/// <summary>Icons from a few strokes each, in a box of 24 by 24, white with a dark rim.</summary>
static class HudIcons
{
    const int Pixels = 96;

    static readonly Dictionary<HudIcon, Texture> made = [];

    public static Texture Of(HudIcon icon) =>
        made.TryGetValue(icon, out var texture) ? texture : made[icon] = Draw(icon);

    /// <summary>
    /// Heart has no arm of its own and takes the last one, as would any new member added without a
    /// path.
    /// </summary>
    static string Shape(HudIcon icon) =>
        icon switch
        {
            HudIcon.Clock => "M12 3.5a8.5 8.5 0 1 0 0 17a8.5 8.5 0 1 0 0-17zM10.9 7h2.2v4.4l3 2.2-1.3 1.8-3.9-2.9z",
            HudIcon.Flag => "M5 3h2.6v1H19l-2.6 4.5L19 13H7.6v8H5z",
            HudIcon.Star => "M12 2.8l2.8 5.9 6.4.8-4.7 4.5 1.2 6.4L12 17.3l-5.7 3.1 1.2-6.4L2.8 9.5l6.4-.8z",
            HudIcon.Crown => "M3.5 7l4.6 3.8L12 4.5l3.9 6.3L20.5 7l-1.7 11.5H5.2z",
            HudIcon.Bonk => "M12 2l2 5 5-2.5-2 5 5 2.5-5 2 2 5-5-2.2L12 22l-2-5.200-5 2.200 2-5-5-2 5-2.500-2-5L10 7z",
            HudIcon.Skull =>
                "M12 3c-5 0-8.300 3.400-8.300 8 0 2.900 1.300 4.700 3.300 5.900V20.500h10v-3.600c2-1.200 3.300-3 3.300-5.900 0-4.600-3.300-8-8.300-8zM8.600 9.500a2 2 0 1 1 0 4a2 2 0 1 1 0-4zM15.400 9.500a2 2 0 1 1 0 4a2 2 0 1 1 0-4z",
            HudIcon.Tick => "M4 12.500l3-3 3.500 3.500L17.500 5.500l3 3L10.500 19z",
            HudIcon.Cross =>
                "M4.500 7.300l2.800-2.800L12 9.200l4.700-4.700 2.800 2.800L14.800 12l4.700 4.700-2.800 2.800L12 14.800l-4.700 4.700-2.800-2.800L9.200 12z",
            HudIcon.Arrow => "M12 20.500L3.500 9.500h5V3.500h7v6h5z",
            _ =>
                "M12 20.500C5 15.500 3 12 3 8.800 3 6 5 4 7.500 4 9.500 4 11 5 12 6.800 13 5 14.500 4 16.500 4 19 4 21 6 21 8.800 21 12 19 15.500 12 20.500z",
        };

    static Texture Draw(HudIcon icon)
    {
        // Skia paints onto premultiplied pixels, while the texture is given unpremultiplied ones,
        // hence two bitmaps.
        using var bitmap = new SKBitmap(new SKImageInfo(Pixels, Pixels, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using var drawn = new SKBitmap(new SKImageInfo(Pixels, Pixels, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(drawn))
        using (var path = SKPath.ParseSvgPathData(Shape(icon)))
        using (var paint = new SKPaint())
        {
            // Inner outlines become holes whichever way they run, such as the eyes of the skull.
            path.FillType = SKPathFillType.EvenOdd;
            canvas.Clear(SKColors.Transparent);
            // 96 / 24 makes 4 pixels of each unit, for strokes as well as for the path.
            canvas.Scale(Pixels / 24f);
            paint.IsAntialias = true;
            paint.StrokeJoin = SKStrokeJoin.Round;
            paint.StrokeWidth = 3;
            paint.Style = SKPaintStyle.StrokeAndFill;
            paint.Color = new SKColor(0x1c, 0x1b, 0x4a);
            // The dark shape reaches 1.5 units beyond the outline and the white one after it only
            // 0.3, which leaves a rim of 1.2 units, or 4.8 pixels.
            canvas.DrawPath(path, paint);
            paint.Style = SKPaintStyle.StrokeAndFill;
            paint.Color = SKColors.White;
            paint.StrokeWidth = 0.6f;
            canvas.DrawPath(path, paint);
        }
        // ReadPixels converts between the two alpha forms on the way.
        drawn.PeekPixels().ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes);
        return new Texture($"hud {icon}", Pixels, Pixels, bitmap.Bytes);
    }
}
