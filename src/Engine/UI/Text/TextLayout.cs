using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine.UI;

/// <summary>One sign of a laid out text. Places are measured from the upper left of the text, y upwards.</summary>
public struct TextGlyph
{
    internal FontFace? Face;
    internal ushort Id;
    internal byte Style;

    /// <summary>On the base line.</summary>
    public Vector2 Position;
    public float Size,
        Advance;

    public readonly bool IsPicture => Face == null;

    /// <summary>The first character of the label's text that it shows.</summary>
    public int Source;

    /// <summary>Of its four vertices, or -1 for what can't be seen.</summary>
    public int FirstVertex;
}

/// <param name="First">The first character of the text.</param>
/// <param name="Last">The last one.</param>
public readonly record struct TextLine(
    int First,
    int Last,
    int FirstGlyph,
    int Glyphs,
    float Width,
    float Top,
    float Height
);

/// <summary>Breaks a text into lines and places its letters.</summary>
sealed class TextLayout
{
    readonly List<TextGlyph> glyphs = [];
    readonly List<TextLine> lines = [];
    bool[] breaks = new bool[32];
    float spacing;

    public Span<TextGlyph> Glyphs => CollectionsMarshal.AsSpan(glyphs);
    public IReadOnlyList<TextLine> Lines => lines;
    public ReadOnlySpan<TextLine> LineSpan => CollectionsMarshal.AsSpan(lines);
    public Vector2 Size { get; private set; }
    public bool BreaksAWord { get; private set; }
    public bool IsCut { get; private set; }

    /// <param name="width">Lines get no longer than that.</param>
    /// <param name="lineHeight">As a share of the text size.</param>
    /// <param name="spacing">Between all signs of a line.</param>
    public void Run(RichText text, Fonts fonts, float width, float lineHeight, float spacing, TextFont? font)
    {
        this.spacing = spacing;
        glyphs.Clear();
        lines.Clear();
        Size = default;
        BreaksAWord = false;
        IsCut = false;
        var letters = text.Letters;
        if (breaks.Length < letters.Length)
            breaks = new bool[letters.Length * 2];
        LineBreaks.Find(letters, breaks.AsSpan(0, letters.Length));
        // What may be moved onto the next line begins at the glyph "loose"; the line is "used" wide without the spaces before it.
        int first = 0,
            loose = 0;
        float pen = 0,
            used = 0;
        for (var i = 0; i < letters.Length; )
        {
            if (letters[i] == '\n')
            {
                End(text, ref first, glyphs.Count, pen, lineHeight, i);
                loose = first;
                pen = 0;
                used = 0;
                i++;
                continue;
            }
            if (breaks[i] && glyphs.Count > first)
            {
                loose = glyphs.Count;
                used = pen;
            }
            var number = text.StyleOf(i);
            var style = text[number];
            if (letters[i] == ' ')
            {
                if (glyphs.Count == first || letters[Math.Max(0, i - 1)] != ' ')
                    used = pen;
                var face = fonts.FaceFor(' ', style.Weight, font);
                Add(fonts.Shape(" ", face), i, number, style.Size);
                loose = glyphs.Count;
                i++;
                continue;
            }
            var end = i + 1;
            if (style.Sprite != null)
            {
                var advance = style.Size * 1.15f + spacing;
                glyphs.Add(
                    new TextGlyph
                    {
                        Style = (byte)number,
                        Position = new Vector2(pen, 0),
                        Size = style.Size,
                        Advance = advance,
                        Source = text.SourceOf(i),
                    }
                );
                pen += advance;
            }
            else
            {
                var face = FaceAt(letters, i, fonts, style.Weight, font);
                // Digits stand alone: numbers change too often to remember each.
                if (!IsOfNumber(letters[i]))
                    while (
                        end < letters.Length
                        && letters[end] is not (' ' or '\n')
                        && !breaks[end]
                        && !IsOfNumber(letters[end])
                        && text.StyleOf(end) == number
                        && (Continues(letters[end]) || FaceAt(letters, end, fonts, style.Weight, font) == face)
                    )
                        end++;
                Add(fonts.Shape(letters[i..end], face), i, number, style.Size);
            }
            i = end;
            while (pen - spacing > width + 0.01f)
            {
                if (loose == first || loose == glyphs.Count)
                {
                    // One word is longer than the line: it breaks where it must.
                    loose = first + 1;
                    while (loose < glyphs.Count && glyphs[loose].Position.X + glyphs[loose].Advance <= width)
                        loose++;
                    if (loose >= glyphs.Count)
                        break;
                    BreaksAWord = true;
                    used = glyphs[loose].Position.X;
                }
                var moved = glyphs[loose].Position.X;
                End(text, ref first, loose, used, lineHeight, -1);
                foreach (ref var glyph in Glyphs[first..])
                    glyph.Position.X -= moved;
                pen = pen - moved;
                used = 0;
                loose = first;
            }
        }
        End(text, ref first, glyphs.Count, pen, lineHeight, letters.Length);

        void Add(ShapedWord word, int at, int style, float size)
        {
            foreach (ref readonly var glyph in word.Glyphs.AsSpan())
                glyphs.Add(
                    new TextGlyph
                    {
                        Face = word.Face,
                        Id = glyph.Id,
                        Style = (byte)style,
                        Size = size,
                        Advance = glyph.Advance * size + spacing,
                        Position = new Vector2(pen + glyph.X * size, glyph.Y * size),
                        Source = text.SourceOf(at + glyph.Source),
                    }
                );
            pen += word.Width * size + spacing * word.Glyphs.Length;
        }
    }

    static FontFace FaceAt(ReadOnlySpan<char> letters, int at, Fonts fonts, int weight, TextFont? font) =>
        fonts.FaceFor(
            Rune.DecodeFromUtf16(letters[at..], out var rune, out _) == System.Buffers.OperationStatus.Done
                ? rune.Value
                : letters[at],
            weight,
            font
        );

    static bool IsOfNumber(char letter) => letter is >= '0' and <= '9' or ',' or '.' or ':' or '+' or '%' or '/';

    /// <summary>Belongs to the letter before it, in whichever font that stands.</summary>
    static bool Continues(char letter) =>
        char.IsLowSurrogate(letter)
        || letter == '\ufe0f'
        || char.GetUnicodeCategory(letter)
            is UnicodeCategory.NonSpacingMark
                or UnicodeCategory.SpacingCombiningMark
                or UnicodeCategory.Format;

    /// <summary>Closes a line before a glyph. Capital letters stand in its middle.</summary>
    void End(RichText text, ref int first, int end, float width, float lineHeight, int letter)
    {
        var size = 0f;
        var line = Glyphs[first..end];
        foreach (ref readonly var glyph in line)
            size = MathF.Max(size, glyph.Size);
        if (size == 0)
            size = text[text.Length == 0 ? 0 : text.StyleOf(Math.Clamp(letter, 0, text.Length - 1))].Size;
        // None follows the last sign.
        if (end > first)
            width -= spacing;
        var (top, height) = (-Size.Y, size * lineHeight);
        foreach (ref var glyph in line)
            glyph.Position.Y += top - height / 2 - size * 0.35f;
        var start = lines.Count == 0 ? 0 : lines[^1].Last + 1;
        var last = end > first ? glyphs[end - 1].Source : start - 1;
        if (letter >= 0 && letter < text.Length)
            last = text.SourceOf(letter);
        lines.Add(new TextLine(start, last, first, end - first, width, top, height));
        Size = new Vector2(MathF.Max(Size.X, width), Size.Y + height);
        first = end;
    }

    /// <summary>Leaves out what lies below a height, and ends the last line that stays with three dots.</summary>
    public void Cut(RichText text, Fonts fonts, float width, int most, TextFont? font)
    {
        if (most >= lines.Count && lines[^1].Width <= width + 0.5f)
            return;
        IsCut = true;
        most = Math.Min(most, lines.Count);
        var last = lines[most - 1];
        var end = last.FirstGlyph + last.Glyphs;
        if (end == 0)
            return;
        var size = glyphs[end - 1].Size;
        var dots = fonts.Shape("…", fonts.FaceFor('…', text[glyphs[end - 1].Style].Weight, font));
        var room = width - dots.Width * size;
        while (
            end > last.FirstGlyph + 1
            && (glyphs[end - 1].Position.X + glyphs[end - 1].Advance > room || glyphs[end - 1].Face == null)
        )
            end--;
        var before = glyphs[end - 1];
        glyphs.RemoveRange(end, glyphs.Count - end);
        var x = before.Position.X + before.Advance;
        glyphs.Add(
            before with
            {
                Face = dots.Face,
                Id = dots.Glyphs[0].Id,
                Position = before.Position with { X = x },
                Advance = dots.Width * size,
            }
        );
        lines.RemoveRange(most, lines.Count - most);
        lines[^1] = last with { Glyphs = end + 1 - last.FirstGlyph, Width = x + dots.Width * size };
        Size = new Vector2(Size.X, last.Height - last.Top);
    }
}
