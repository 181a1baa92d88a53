/*
 * Parses the SVG once in the constructor, which also fixes the pixel size and scale that each
 * later drawing uses. Draw paints one picture, while DrawFrames paints the frames side by side
 * into one texture and returns sprites that share it. Both go through Paint, which owns the
 * bitmaps, and DrawAt, which places the art.
 */
using System.Globalization;
using System.Numerics;
using Engine.Content;
using Engine.Rendering;
using SkiaSharp;
using Svg.Skia;

namespace Engine.UI;

/// <summary>Turns an SVG file into pixels, at its own size or larger if it is small, so that it looks sharp.</summary>
sealed class VectorArt : IDisposable
{
    const int MinHeight = 128;

    /// <summary>A second of animation is drawn as a sheet of frames, with this many columns and rows.</summary>
    const int Columns = 5,
        Rows = 4;

    readonly SKSvg svg = new();
    readonly string name;
    readonly SKRect bounds;
    readonly int width,
        height;

    public VectorArt(string name, string text)
    {
        this.name = name;
        bounds = svg.FromSvg(text)?.CullRect ?? throw new ContentException($"sprites/{name}.svg is no vector art.");
        // The cast drops any fraction, so Scale is taken from the whole height: art of 50x32
        // becomes 200x128 at scale 4.
        height = (int)MathF.Max(MinHeight, bounds.Height);
        Scale = height / bounds.Height;
        width = (int)MathF.Ceiling(bounds.Width * Scale);
    }

    public float Scale { get; }

    public Texture Draw() => Paint(width, height, canvas => DrawAt(canvas, Vector2.Zero));

    /// <summary>Draws a second of animation. The names of the frames sort in the order of time.</summary>
    public Sprite[] DrawFrames()
    {
        var size = new Vector2(width, height);
        // Frames fill the sheet row by row: frame 7 is in column 2, row 1.
        var positions = Enumerable
            .Range(0, Columns * Rows)
            .Select(i => new Vector2(i % Columns, i / Columns) * size)
            .ToArray();
        var sheet = Paint(width * Columns, height * Rows, DrawAll);
        return
        [
            .. positions.Select(
                (position, i) =>
                    new Sprite(sheet, position, size, default) { Name = i.ToString("00", CultureInfo.InvariantCulture) }
            ),
        ];

        void DrawAll(SKCanvas canvas)
        {
            foreach (var (frame, position) in positions.Index())
            {
                // Frames are 0.05 s apart, from 0 to 0.95 s. The time must be set before DrawAt
                // reads the picture.
                svg.SetAnimationTime(TimeSpan.FromSeconds((double)frame / positions.Length));
                DrawAt(canvas, position);
            }
        }
    }

    public void Dispose() => svg.Dispose();

    void DrawAt(SKCanvas canvas, Vector2 position)
    {
        canvas.Save();
        canvas.Translate(position.X, position.Y);
        // Clips in pixels, before scaling, so that art can't spill into neighbouring frames.
        canvas.ClipRect(SKRect.Create(width, height));
        canvas.Scale(Scale);
        // Comes after scaling, so the offset is in the SVG's own units.
        canvas.Translate(-bounds.Left, -bounds.Top);
        canvas.DrawPicture(svg.Picture);
        canvas.Restore();
    }

    Texture Paint(int across, int down, Action<SKCanvas> draw)
    {
        var info = new SKImageInfo(across, down, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var drawn = new SKBitmap(info);
        using (var canvas = new SKCanvas(drawn))
        {
            canvas.Clear(SKColors.Transparent);
            draw(canvas);
        }
        // Skia draws with premultiplied alpha here, and ReadPixels converts it to straight alpha
        // for the texture.
        using var straight = new SKBitmap(info.WithAlphaType(SKAlphaType.Unpremul));
        drawn.PeekPixels().ReadPixels(straight.Info, straight.GetPixels(), straight.RowBytes);
        return new Texture(name, across, down, straight.Bytes);
    }
}
