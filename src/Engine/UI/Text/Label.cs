using System.Numerics;
using Engine.Rendering;

namespace Engine.UI;

/// <summary>Text in any script that the game uses, with markup (see <see cref="RichText"/>), wrapped to its rectangle.
/// It can shrink to fit, and have an outline and a shadow.</summary>
public class Label : Graphic, ILayoutElement
{
    /// <summary>Size of a picture within the text, and height of its middle above the base line, as shares of the text
    /// size.</summary>
    protected const float PictureSide = 1.1f,
        CapitalMiddle = 0.35f;

    /// <summary>Letters that are larger than this many pixels are drawn from a finer picture.</summary>
    const float LargePixels = 80;

    readonly RichText rich = new();
    readonly TextLayout layout = new(),
        measured = new();
    char[] letters = [];
    int length,
        weight = 600,
        maxLines,
        laidOutLanguage;
    string? text = "";
    TextFont? font;
    float size = 24,
        minSize,
        lineHeight = 1.2f,
        spacing,
        outline,
        preferredWidth = -1,
        laidOutWidth = float.NaN,
        laidOutHeight,
        shownSize;
    Color outlineColor = new(0.11f, 0.1f, 0.29f);
    Vector2 shadow;
    Color? shadowColor;
    Alignment alignment = Alignment.MiddleCenter;
    bool wraps = true,
        balances,
        hasMarkup = true;

    public virtual string Text
    {
        get => text ??= new string(letters, 0, length);
        set
        {
            if (text == value)
                return;
            Set(value ?? "");
            text = value ?? "";
        }
    }

    /// <summary>Text size in points. With <see cref="MinSize"/>, the largest size that is tried.</summary>
    public float Size
    {
        get => size;
        set => SetAndLayOut(ref size, value);
    }

    /// <summary>The smallest size that the text may shrink to until it fits; 0 keeps <see cref="Size"/>.</summary>
    public float MinSize
    {
        get => minSize;
        set => SetAndLayOut(ref minSize, value);
    }
    public int Weight
    {
        get => weight;
        set => SetAndLayOut(ref weight, value);
    }

    /// <summary>A font of <c>fonts.json</c>, which also sets the weight; null for the usual families.</summary>
    public TextFont? Font
    {
        get => font;
        set
        {
            if (value != null)
                weight = value.Weight;
            SetAndLayOut(ref font, value);
        }
    }
    public float LineHeight
    {
        get => lineHeight;
        set => SetAndLayOut(ref lineHeight, value);
    }

    /// <summary>Points between letters, in addition to what the font says.</summary>
    public float Spacing
    {
        get => spacing;
        set => SetAndLayOut(ref spacing, value);
    }
    public Alignment Alignment
    {
        get => alignment;
        set => Change(ref alignment, value);
    }
    public bool Wraps
    {
        get => wraps;
        set => SetAndLayOut(ref wraps, value);
    }

    /// <summary>Makes wrapped lines about equally long, so that no single word is left for the last one. Where a
    /// single letter would be left, that happens in any case.</summary>
    public bool Balances
    {
        get => balances;
        set => SetAndLayOut(ref balances, value);
    }
    public bool HasMarkup
    {
        get => hasMarkup;
        set => SetAndLayOut(ref hasMarkup, value);
    }

    /// <summary>The greatest number of lines; a longer text ends with three dots. 0 for no limit.</summary>
    public int MaxLines
    {
        get => maxLines;
        set => SetAndLayOut(ref maxLines, value);
    }

    /// <summary>Width in points of the outline around all letters.</summary>
    public float Outline
    {
        get => outline;
        set => Change(ref outline, value);
    }
    public Color OutlineColor
    {
        get => outlineColor;
        set => Change(ref outlineColor, value);
    }
    public Vector2 Shadow
    {
        get => shadow;
        set => Change(ref shadow, value);
    }

    /// <summary>Colour of the shadow; that of the outline when null.</summary>
    public Color? ShadowColor
    {
        get => shadowColor;
        set => Change(ref shadowColor, value);
    }

    /// <summary>Raised after the vertices were made, when they can still be changed: to colour single letters, or to
    /// make them wave.</summary>
    public event Action<Label, FlatMesh>? Built;

    public virtual float PreferredWidth
    {
        get
        {
            if (preferredWidth >= 0 && laidOutLanguage == Fonts.LanguageVersion)
                return preferredWidth;
            Read(size);
            measured.Run(rich, Fonts, float.MaxValue, lineHeight, SpacingAt(size), font);
            return preferredWidth = measured.Size.X;
        }
    }

    public virtual float PreferredHeight
    {
        get
        {
            LayOut();
            return layout.Size.Y;
        }
    }

    /// <summary>The text size in use, which <see cref="MinSize"/> allows to be smaller than
    /// <see cref="Size"/>.</summary>
    public float ShownSize
    {
        get
        {
            LayOut();
            return shownSize;
        }
    }

    public ReadOnlySpan<TextLine> Lines
    {
        get
        {
            LayOut();
            return layout.LineSpan;
        }
    }

    /// <summary>The laid out glyphs, in the order in which they are shown.</summary>
    public Span<TextGlyph> Glyphs
    {
        get
        {
            LayOut();
            return layout.Glyphs;
        }
    }

    /// <summary>The area that the lines cover, relative to the pivot.</summary>
    public Rect TextArea
    {
        get
        {
            LayOut();
            var share = new Vector2(alignment.Share(0), alignment.Share(1));
            return new Rect(Rect.Rect.Min + (Rect.Size - layout.Size) * share, layout.Size);
        }
    }

    internal bool IsCut => layout.IsCut;
    internal bool BreaksAWord => layout.BreaksAWord;

    /// <summary>True if a paragraph of several lines ends with a line that holds a single letter, digit or
    /// picture.</summary>
    internal bool LeavesALetter
    {
        get
        {
            var lines = layout.LineSpan;
            for (var i = 1; i < lines.Length; i++)
            {
                var ends = i == lines.Length - 1 || EndsParagraph(lines[i]);
                if (ends && !EndsParagraph(lines[i - 1]) && CountLetters(lines[i]) == 1)
                    return true;
            }
            return false;
        }
    }
    internal bool LacksLetters => Glyphs.ToArray().Any(glyph => glyph is { Face: not null, Id: 0 });

    Fonts Fonts => UserInterface.Of(Stage.Picture).Fonts;

    /// <summary>Sets the text without allocating memory, for texts that change all the time.</summary>
    public void Set(ReadOnlySpan<char> value)
    {
        if (value.SequenceEqual(letters.AsSpan(0, length)))
            return;
        if (value.Length > letters.Length)
            letters = new char[Math.Max(16, value.Length * 2)];
        value.CopyTo(letters);
        length = value.Length;
        text = null;
        Renew();
    }

    /// <summary>Shows a number without allocating memory.</summary>
    public void Set(long number, ReadOnlySpan<char> format = default)
    {
        Span<char> digits = stackalloc char[48];
        if (number.TryFormat(digits, out var written, format, System.Globalization.CultureInfo.InvariantCulture))
            Set(digits[..written]);
    }

    /// <summary>Sets a field that the layout depends on, and has the text laid out anew.</summary>
    protected void SetAndLayOut<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Renew();
    }

    void Renew()
    {
        preferredWidth = -1;
        laidOutWidth = float.NaN;
        SetVerticesDirty();
        if (IsRunning)
            LayoutPass.Request(Rect);
    }

    void Read(float textSize) => rich.Read(letters.AsSpan(0, length), hasMarkup, textSize, weight);

    /// <summary>Breaks the text into lines for the rectangle as it is now.</summary>
    public void LayOut()
    {
        var space = Rect.Size;
        if (
            laidOutWidth == space.X
            && (minSize <= 0 || laidOutHeight == space.Y)
            && laidOutLanguage == Fonts.LanguageVersion
        )
            return;
        laidOutWidth = space.X;
        laidOutHeight = space.Y;
        laidOutLanguage = Fonts.LanguageVersion;
        Run(size);
        if (minSize > 0 && minSize < size && !Fits())
        {
            // Six halvings find the largest size that fits closely enough.
            var low = minSize;
            var high = size;
            for (var i = 0; i < 6; i++)
            {
                var middle = (low + high) / 2;
                Run(middle);
                if (Fits())
                    low = middle;
                else
                    high = middle;
            }
            Run(low);
        }
        var isWhole = maxLines == 0 || layout.Lines.Count <= maxLines;
        if (wraps && layout.Lines.Count > 1 && (balances || isWhole && LeavesALetter))
            Balance(layout.Lines.Count);
        if (maxLines > 0)
            layout.Cut(rich, Fonts, space.X, maxLines, font);
        foreach (ref readonly var line in layout.LineSpan)
            ArrangeLine(layout.Glyphs.Slice(line.FirstGlyph, line.Glyphs));

        bool Fits() =>
            !layout.BreaksAWord
            && layout.Size.X <= space.X + 0.5f
            && layout.Size.Y <= space.Y + 0.5f
            && (maxLines == 0 || layout.Lines.Count <= maxLines);
    }

    bool EndsParagraph(in TextLine line) => line.Last >= 0 && letters[line.Last] == '\n';

    /// <summary>Counts the letters, digits and pictures of a line. An accent belongs to its letter.</summary>
    int CountLetters(in TextLine line)
    {
        var count = 0;
        var last = -1;
        foreach (ref readonly var glyph in layout.Glyphs.Slice(line.FirstGlyph, line.Glyphs))
        {
            if (glyph.Source != last && (glyph.IsPicture || char.IsLetterOrDigit(letters[glyph.Source])))
                count++;
            last = glyph.Source;
        }
        return count;
    }

    void Run(float textSize)
    {
        Read(textSize);
        shownSize = textSize;
        Break(wraps ? laidOutWidth : float.MaxValue);
    }

    void Break(float width) => layout.Run(rich, Fonts, width, lineHeight, SpacingAt(shownSize), font);

    /// <summary>Returns the points between letters at a text size.</summary>
    protected virtual float SpacingAt(float size) => spacing;

    /// <summary>Called for each laid out line. A subclass may move its letters and pictures.</summary>
    protected virtual void ArrangeLine(Span<TextGlyph> line) { }

    /// <summary>Finds the least width at which the text needs no more lines than now.</summary>
    void Balance(int lines)
    {
        var low = layout.Size.X / 2;
        var high = layout.Size.X;
        for (var i = 0; i < 6; i++)
        {
            var middle = (low + high) / 2;
            Break(middle);
            if (layout.Lines.Count > lines || layout.BreaksAWord)
                low = middle;
            else
                high = middle;
        }
        Break(high + 0.5f);
    }

    protected override void Fill(FlatMesh mesh, Rect rect)
    {
        LayOut();
        var fonts = Fonts;
        if (shadow != default)
            AddLetters(mesh, rect, fonts, shadow, outline, shadowColor ?? outlineColor);
        if (outline > 0)
            AddLetters(mesh, rect, fonts, default, outline, outlineColor);
        AddLetters(mesh, rect, fonts, default, 0, null);
        Built?.Invoke(this, mesh);
    }

    /// <summary>Adds a quad for each letter. With <paramref name="singleColor"/> they are the outline or the shadow;
    /// without, the letters themselves, in their own colours.</summary>
    void AddLetters(FlatMesh mesh, Rect rect, Fonts fonts, Vector2 offset, float outlineWidth, Color? singleColor)
    {
        var top = rect.Max.Y - (rect.Size.Y - layout.Size.Y) * (1 - alignment.Share(1));
        var pixels = Rect.Canvas?.ScaleFactor ?? 1;
        foreach (ref readonly var line in layout.LineSpan)
        {
            var start = new Vector2(rect.Min.X + (rect.Size.X - line.Width) * alignment.Share(0), top) + offset;
            foreach (ref var glyph in layout.Glyphs.Slice(line.FirstGlyph, line.Glyphs))
            {
                var style = rich[glyph.Style];
                if (singleColor == null)
                    glyph.FirstVertex = -1;
                if (glyph.Face == null)
                {
                    if (singleColor == null && style.Sprite != null)
                        AddSprite(mesh, ref glyph, start, style.Sprite);
                    continue;
                }
                var letter = fonts[glyph.Face, glyph.Id, glyph.Size * pixels > LargePixels];
                if (letter.Area.Size.X <= 0)
                    continue;
                if (singleColor == null)
                    glyph.FirstVertex = mesh.Count;
                var area = new Rect(
                    start + glyph.Position + letter.Area.Min * glyph.Size,
                    letter.Area.Size * glyph.Size
                );
                var color = singleColor ?? style.Color ?? Color.WithAlpha(1);
                var quad = mesh.Picture(
                    area,
                    letter.Source,
                    color.WithAlpha(color.A * Color.A * (1 - style.Transparency))
                );
                // The shader needs the outline's width in the unit of the atlas, where distances are shares of the
                // spread.
                var softness = MathF.Min(0.47f, outlineWidth / glyph.Size * Fonts.Em / Fonts.Spread / 2);
                // An outline is hollow. Otherwise it would show through letters that fade.
                var hollow = outlineWidth > 0 && offset == default ? 1 : 0;
                foreach (ref var vertex in quad)
                {
                    vertex.Kind = (float)FlatKind.Letter;
                    vertex.Softness = softness;
                    vertex.Border = hollow;
                }
            }
        }
    }

    void AddSprite(FlatMesh mesh, ref TextGlyph glyph, Vector2 start, string name)
    {
        var sprites = UserInterface.Of(Stage.Picture).Sprites;
        var (texture, source) = sprites.Find(sprites[name]);
        if (mesh.Texture != null && mesh.Texture != texture)
            return;
        mesh.Texture = texture;
        glyph.FirstVertex = mesh.Count;
        var side = glyph.Size * PictureSide;
        mesh.Picture(
            new Rect(start + glyph.Position + new Vector2(0, glyph.Size * CapitalMiddle - side / 2), new Vector2(side)),
            source,
            Color.White.WithAlpha(Color.A)
        );
    }

    /// <summary>Returns the id of the link under a point of the screen, or null.</summary>
    public string? LinkAt(Vector2 screen)
    {
        if (!Rect.ScreenToLocal(screen, out var point))
            return null;
        foreach (ref readonly var glyph in Glyphs)
            if (rich[glyph.Style].Link is { } link && BoxOf(glyph).Contains(point))
                return link;
        return null;
    }

    Rect BoxOf(in TextGlyph glyph) =>
        new(
            StartOf(glyph) + glyph.Position - new Vector2(0, glyph.Size * 0.25f),
            new Vector2(glyph.Advance, glyph.Size * 1.2f)
        );

    /// <summary>The upper left corner of the line that the glyph is on, at the top of the text.</summary>
    Vector2 StartOf(in TextGlyph glyph)
    {
        var rect = Rect.Rect;
        var top = rect.Max.Y - (rect.Size.Y - layout.Size.Y) * (1 - alignment.Share(1));
        foreach (ref readonly var line in layout.LineSpan)
            if (glyph.Position.Y <= line.Top && glyph.Position.Y > line.Top - line.Height)
                return new Vector2(rect.Min.X + (rect.Size.X - line.Width) * alignment.Share(0), top);
        return new Vector2(rect.Min.X, top);
    }

    /// <summary>Where the caret stands before a character: the middle of the caret, relative to the pivot.</summary>
    public Vector2 CaretAt(int character)
    {
        LayOut();
        foreach (ref readonly var line in layout.LineSpan)
        {
            if (character > line.Last + 1 || character == line.Last + 1 && line != layout.LineSpan[^1])
                continue;
            var x = 0f;
            var found = false;
            foreach (ref readonly var glyph in layout.Glyphs.Slice(line.FirstGlyph, line.Glyphs))
            {
                if (glyph.Source >= character)
                {
                    x = glyph.Position.X;
                    found = true;
                }
                if (found)
                    break;
                x = glyph.Position.X + glyph.Advance;
            }
            var rect = Rect.Rect;
            var top = rect.Max.Y - (rect.Size.Y - layout.Size.Y) * (1 - alignment.Share(1));
            return new Vector2(
                rect.Min.X + (rect.Size.X - line.Width) * alignment.Share(0) + x,
                top + line.Top - line.Height / 2
            );
        }
        return Rect.Rect.Center;
    }

    float ILayoutElement.Min(int axis) => 0;

    float ILayoutElement.Preferred(int axis) => axis == 0 ? PreferredWidth : PreferredHeight;

    protected internal override void OnCopied()
    {
        base.OnCopied();
        laidOutWidth = float.NaN;
    }
}
