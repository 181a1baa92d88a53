using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine.UI;

/// <summary>A glyph or picture of a laid out text. Positions are relative to the upper left of the text; y goes
/// up.</summary>
public struct TextGlyph
{
    internal FontFace? Face;
    internal ushort Id;
    internal byte Style;

    /// <summary>Where the glyph begins on the base line.</summary>
    public Vector2 Position;
    public float Size,
        Advance;

    public readonly bool IsPicture => Face == null;

    /// <summary>Index in the label's text of the first character that the glyph shows.</summary>
    public int Source;

    /// <summary>Index of the glyph's first of four vertices, or -1 if it is invisible.</summary>
    public int FirstVertex;
}

/// <param name="First">Index of the line's first character in the text.</param>
/// <param name="Last">Index of its last character.</param>
public readonly record struct TextLine(
    int First,
    int Last,
    int FirstGlyph,
    int Glyphs,
    float Width,
    float Top,
    float Height
);

/// <summary>Breaks a text into lines, and gives its glyphs their positions.</summary>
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

    /// <param name="width">The greatest length of a line.</param>
    /// <param name="lineHeight">Height of a line as a share of the text size.</param>
    /// <param name="spacing">Space added after each glyph.</param>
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
        // Glyphs from "loose" on can still move to the next line; "used" is the width of the glyphs before them,
        // without trailing spaces.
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
            var styleIndex = text.StyleOf(i);
            var style = text[styleIndex];
            if (letters[i] == ' ')
            {
                if (glyphs.Count == first || letters[Math.Max(0, i - 1)] != ' ')
                    used = pen;
                var face = fonts.FaceFor(' ', style.Weight, font);
                Add(fonts.Shape(" ", face), i, styleIndex, style.Size);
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
                        Style = (byte)styleIndex,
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
                // Each digit is a word of its own. Numbers change so often that storing each of them would waste
                // memory.
                if (!IsOfNumber(letters[i]))
                    while (
                        end < letters.Length
                        && letters[end] is not (' ' or '\n')
                        && !breaks[end]
                        && !IsOfNumber(letters[end])
                        && text.StyleOf(end) == styleIndex
                        && (Continues(letters[end]) || FaceAt(letters, end, fonts, style.Weight, font) == face)
                    )
                        end++;
                Add(fonts.Shape(letters[i..end], face), i, styleIndex, style.Size);
            }
            i = end;
            while (pen - spacing > width + 0.01f)
            {
                if (loose == first || loose == glyphs.Count)
                {
                    // A single word is longer than the line, so it is broken within.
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

        void Add(ShapedWord word, int index, int style, float size)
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
                        Source = text.SourceOf(index + glyph.Source),
                    }
                );
            pen += word.Width * size + spacing * word.Glyphs.Length;
        }
    }

    static FontFace FaceAt(ReadOnlySpan<char> letters, int index, Fonts fonts, int weight, TextFont? font) =>
        fonts.FaceFor(
            Rune.DecodeFromUtf16(letters[index..], out var rune, out _) == System.Buffers.OperationStatus.Done
                ? rune.Value
                : letters[index],
            weight,
            font
        );

    static bool IsOfNumber(char letter) => letter is >= '0' and <= '9' or ',' or '.' or ':' or '+' or '%' or '/';

    /// <summary>True for a character that belongs to the letter before it, and so must be in the same font.</summary>
    static bool Continues(char letter) =>
        char.IsLowSurrogate(letter)
        || letter == '\ufe0f'
        || char.GetUnicodeCategory(letter)
            is UnicodeCategory.NonSpacingMark
                or UnicodeCategory.SpacingCombiningMark
                or UnicodeCategory.Format;

    /// <summary>Ends a line before the glyph at <paramref name="end"/>, and centres it on the height of its capital
    /// letters.</summary>
    void End(RichText text, ref int first, int end, float width, float lineHeight, int letter)
    {
        var size = 0f;
        var line = Glyphs[first..end];
        foreach (ref readonly var glyph in line)
            size = MathF.Max(size, glyph.Size);
        if (size == 0)
            size = text[text.Length == 0 ? 0 : text.StyleOf(Math.Clamp(letter, 0, text.Length - 1))].Size;
        // The last glyph has no spacing after it.
        if (end > first)
            width -= spacing;
        var top = -Size.Y;
        var height = size * lineHeight;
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

    /// <summary>Removes the lines after the first <paramref name="maxLines"/>, and ends the last one that stays with
    /// three dots.</summary>
    public void Cut(RichText text, Fonts fonts, float width, int maxLines, TextFont? font)
    {
        if (maxLines >= lines.Count && lines[^1].Width <= width + 0.5f)
            return;
        IsCut = true;
        maxLines = Math.Min(maxLines, lines.Count);
        var last = lines[maxLines - 1];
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
        lines.RemoveRange(maxLines, lines.Count - maxLines);
        lines[^1] = last with { Glyphs = end + 1 - last.FirstGlyph, Width = x + dots.Width * size };
        Size = new Vector2(lines.Max(line => line.Width), last.Height - last.Top);
    }
}
