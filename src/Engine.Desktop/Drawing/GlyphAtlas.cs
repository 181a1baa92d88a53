using System.Numerics;
using Engine.Hosting;
using SkiaSharp;

namespace Engine.Desktop.Drawing;

/// <summary>Texture that stores letters as distances to their outlines, so that one picture of a letter serves every
/// size and border. A letter is painted when it is first needed.</summary>
sealed unsafe class GlyphAtlas
{
    /// <summary>A letter: its rectangle in the texture (0 to 1), and its size and offset in units of the text
    /// size.</summary>
    public readonly record struct Glyph(Vector4 Source, Vector2 Offset, Vector2 Size, float Advance);

    const int Side = 1024,
        Em = 44,
        Spread = 9;

    readonly Dictionary<int, Glyph> glyphs = [];
    readonly List<SKFont> fonts = [];
    readonly Queue<string> more;
    readonly uint texture;
    int x = 1,
        y = 1,
        rowHeight;

    /// <param name="files">Fonts, in the order in which a letter is looked for. The fonts of the system follow.</param>
    public GlyphAtlas(IEnumerable<string> files)
    {
        more = new Queue<string>(files.Where(File.Exists).Concat(SystemFonts()));
        if (!Open())
            fonts.Add(new SKFont(SKTypeface.Default, Em));
        texture = Surface.NewTexture(Gl.R8, Gl.Red, Gl.UnsignedByte, Side, Side, Gl.Linear);
        var empty = new byte[Side * Side];
        fixed (byte* start = empty)
            Gl.TexImage2D(Gl.Texture2D, 0, (int)Gl.R8, Side, Side, 0, Gl.Red, Gl.UnsignedByte, start);
    }

    public uint Texture => texture;
    public float Ascent => -fonts[0].Metrics.Ascent / Em;

    public Glyph this[int letter] => glyphs.TryGetValue(letter, out var glyph) ? glyph : glyphs[letter] = Make(letter);

    public float Measure(string text, float size)
    {
        var width = 0f;
        foreach (var rune in text.EnumerateRunes())
            width += this[rune.Value].Advance * size;
        return width;
    }

    SKFont FontFor(int letter)
    {
        for (var i = 0; i < fonts.Count || Open(); i++)
            if (fonts[i].ContainsGlyph(letter))
                return fonts[i];
        return fonts[0];
    }

    /// <summary>Opens the next font that can be read. Returns false if there are no more.</summary>
    bool Open()
    {
        while (more.TryDequeue(out var file))
        {
            if (SKTypeface.FromFile(file) is not { } face)
                continue;
            fonts.Add(new SKFont(face, Em));
            return true;
        }
        return false;
    }

    /// <summary>Returns the font files of the system; the drawing library can't find them by itself. Bold fonts without
    /// serifs come first.</summary>
    static IEnumerable<string> SystemFonts()
    {
        var folder =
            OperatingSystem.IsWindows() ? Environment.GetFolderPath(Environment.SpecialFolder.Fonts)
            : OperatingSystem.IsMacOS() ? "/System/Library/Fonts"
            : "/usr/share/fonts";
        return !Directory.Exists(folder)
            ? []
            : Directory
                .EnumerateFiles(folder, "*.ttf", SearchOption.AllDirectories)
                .OrderByDescending(file =>
                    Path.GetFileName(file) is var name
                    && name.Contains("Bold")
                    && !name.Contains("Serif")
                    && !name.Contains("Oblique")
                    && !name.Contains("Mono")
                )
                .ThenBy(file => file, StringComparer.Ordinal)
                .Take(40);
    }

    Glyph Make(int letter)
    {
        var text = char.ConvertFromUtf32(letter);
        var used = FontFor(letter);
        var advance = used.MeasureText(text, out var bounds) / Em;
        if (bounds.Width <= 0 || bounds.Height <= 0)
            return new Glyph(default, default, default, advance);
        var left = (int)MathF.Floor(bounds.Left) - Spread;
        var top = (int)MathF.Floor(bounds.Top) - Spread;
        var width = (int)MathF.Ceiling(bounds.Right) + Spread - left;
        var height = (int)MathF.Ceiling(bounds.Bottom) + Spread - top;
        if (x + width >= Side)
        {
            x = 1;
            y = y + rowHeight + 1;
            rowHeight = 0;
        }
        if (y + height >= Side)
        {
            Log.Once(
                LogLevel.Warning,
                "The plain text over the scene uses more letters than fit into its picture; some are left out."
            );
            return new Glyph(default, default, default, advance);
        }
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        using (var paint = new SKPaint { IsAntialias = true, Color = SKColors.White })
            canvas.DrawText(text, -left, -top, SKTextAlign.Left, used, paint);
        var distances = Distances(bitmap.GetPixelSpan(), bitmap.RowBytes, width, height);
        Gl.BindTexture(Gl.Texture2D, texture);
        Gl.PixelStorei(Gl.UnpackAlignment, 1);
        fixed (byte* start = distances)
            Gl.TexSubImage2D(Gl.Texture2D, 0, x, y, width, height, Gl.Red, Gl.UnsignedByte, start);
        var glyph = new Glyph(
            new Vector4(x, y, width, height) / Side,
            new Vector2(left, top) / Em,
            new Vector2(width, height) / Em,
            advance
        );
        x += width + 1;
        rowHeight = Math.Max(rowHeight, height);
        return glyph;
    }

    /// <summary>Returns the distances to the outline for each pixel: 0.5 on it, more inside, less outside, over a range
    /// of <see cref="Spread"/> pixels.</summary>
    static byte[] Distances(ReadOnlySpan<byte> cover, int stride, int width, int height)
    {
        var result = new byte[width * height];
        for (var row = 0; row < height; row++)
        for (var column = 0; column < width; column++)
        {
            var here = cover[row * stride + column];
            var inside = here >= 128;
            var best = (float)(Spread * Spread);
            for (var dy = -Math.Min(Spread, row); dy <= Math.Min(Spread, height - 1 - row); dy++)
            {
                if (dy * dy >= best)
                    continue;
                for (var dx = -Math.Min(Spread, column); dx <= Math.Min(Spread, width - 1 - column); dx++)
                    if (dx * dx + dy * dy < best && cover[(row + dy) * stride + column + dx] >= 128 != inside)
                        best = dx * dx + dy * dy;
            }
            var away = here is > 0 and < 255 ? here / 255f - 0.5f : (MathF.Sqrt(best) - 0.5f) * (inside ? 1 : -1);
            result[row * width + column] = (byte)Math.Clamp(127.5f + away / Spread * 127.5f, 0, 255);
        }
        return result;
    }
}
