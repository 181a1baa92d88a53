using System.Numerics;
using Engine.Rendering;

namespace Engine.UI;

/// <summary>Text in any script of the game, with markup (see <see cref="RichText"/>), wrapped to its rectangle. May shrink to
/// fit, wear an outline and cast a shadow.</summary>
public class Label : Graphic, ILayoutElement
{
    /// <summary>How large a picture within the text is, and how far its middle lies above the base line: shares of its text size.</summary>
    protected const float PictureSide = 1.1f,
        CapitalMiddle = 0.35f;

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

    /// <summary>Text size in points; with <see cref="MinSize"/> the largest that is tried.</summary>
    public float Size
    {
        get => size;
        set => Lay(ref size, value);
    }

    /// <summary>Shrinks down to that until everything fits; 0 keeps the size.</summary>
    public float MinSize
    {
        get => minSize;
        set => Lay(ref minSize, value);
    }
    public int Weight
    {
        get => weight;
        set => Lay(ref weight, value);
    }

    /// <summary>One of the fonts with a name, which also sets the weight; null for the usual families.</summary>
    public TextFont? Font
    {
        get => font;
        set
        {
            if (value != null)
                weight = value.Weight;
            Lay(ref font, value);
        }
    }
    public float LineHeight
    {
        get => lineHeight;
        set => Lay(ref lineHeight, value);
    }

    /// <summary>Points between letters, over what the font says.</summary>
    public float Spacing
    {
        get => spacing;
        set => Lay(ref spacing, value);
    }
    public Alignment Alignment
    {
        get => alignment;
        set => Change(ref alignment, value);
    }
    public bool Wraps
    {
        get => wraps;
        set => Lay(ref wraps, value);
    }

    /// <summary>Wrapped lines get about equally long, so that no single word is left for the last one.</summary>
    public bool Balances
    {
        get => balances;
        set => Lay(ref balances, value);
    }
    public bool HasMarkup
    {
        get => hasMarkup;
        set => Lay(ref hasMarkup, value);
    }

    /// <summary>What is longer ends with three dots; 0 for no limit.</summary>
    public int MaxLines
    {
        get => maxLines;
        set => Lay(ref maxLines, value);
    }

    /// <summary>Width in points of the rim around all letters.</summary>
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

    /// <summary>That of the outline when not given.</summary>
    public Color? ShadowColor
    {
        get => shadowColor;
        set => Change(ref shadowColor, value);
    }

    /// <summary>After each build, when vertices may still be changed: colours of single letters, waves.</summary>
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

    /// <summary>The size that the text is shown with.</summary>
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

    /// <summary>Laid out signs, in the order in which they are shown.</summary>
    public Span<TextGlyph> Glyphs
    {
        get
        {
            LayOut();
            return layout.Glyphs;
        }
    }

    /// <summary>What the lines cover, in the rectangle's own space.</summary>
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
    internal bool LacksLetters => Glyphs.ToArray().Any(glyph => glyph is { Face: not null, Id: 0 });

    Fonts Fonts => UserInterface.Of(Stage.Picture).Fonts;

    /// <summary>Shows these letters. Allocates nothing, so it suits what changes all the time.</summary>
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

    /// <summary>Shows a number. Allocates nothing.</summary>
    public void Set(long number, ReadOnlySpan<char> format = default)
    {
        Span<char> digits = stackalloc char[48];
        if (number.TryFormat(digits, out var written, format, System.Globalization.CultureInfo.InvariantCulture))
            Set(digits[..written]);
    }

    /// <summary>Sets what the layout depends on.</summary>
    protected void Lay<T>(ref T field, T value)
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

    void Read(float at) => rich.Read(letters.AsSpan(0, length), hasMarkup, at, weight);

    /// <summary>Breaks the lines for the rectangle as it is now.</summary>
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
            var (low, high) = (minSize, size);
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
        if (balances && wraps && layout.Lines.Count > 1)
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

    void Run(float at)
    {
        Read(at);
        shownSize = at;
        Break(wraps ? laidOutWidth : float.MaxValue);
    }

    void Break(float width) => layout.Run(rich, Fonts, width, lineHeight, SpacingAt(shownSize), font);

    /// <summary>The points between letters for a size of the text.</summary>
    protected virtual float SpacingAt(float size) => spacing;

    /// <summary>A line has its letters and pictures, which may still be moved.</summary>
    protected virtual void ArrangeLine(Span<TextGlyph> line) { }

    /// <summary>Finds the shortest lines with which the text needs no more of them.</summary>
    void Balance(int lines)
    {
        var (low, high) = (layout.Size.X / 2, layout.Size.X);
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

    void AddLetters(FlatMesh mesh, Rect rect, Fonts fonts, Vector2 offset, float rim, Color? one)
    {
        var top = rect.Max.Y - (rect.Size.Y - layout.Size.Y) * (1 - alignment.Share(1));
        var pixels = Rect.Canvas?.ScaleFactor ?? 1;
        foreach (ref readonly var line in layout.LineSpan)
        {
            var start = new Vector2(rect.Min.X + (rect.Size.X - line.Width) * alignment.Share(0), top) + offset;
            foreach (ref var glyph in layout.Glyphs.Slice(line.FirstGlyph, line.Glyphs))
            {
                var style = rich[glyph.Style];
                if (one == null)
                    glyph.FirstVertex = -1;
                if (glyph.Face == null)
                {
                    if (one == null && style.Sprite != null)
                        AddSprite(mesh, ref glyph, start, style.Sprite);
                    continue;
                }
                var letter = fonts[glyph.Face, glyph.Id, glyph.Size * pixels > LargePixels];
                if (letter.Place.Size.X <= 0)
                    continue;
                if (one == null)
                    glyph.FirstVertex = mesh.Count;
                var place = new Rect(
                    start + glyph.Position + letter.Place.Min * glyph.Size,
                    letter.Place.Size * glyph.Size
                );
                var color = one ?? style.Color ?? Color.WithAlpha(1);
                var quad = mesh.Picture(
                    place,
                    letter.Source,
                    color.WithAlpha(color.A * Color.A * (1 - style.Transparency))
                );
                // The atlas holds distances in shares of its spread.
                var wider = MathF.Min(0.47f, rim / glyph.Size * Fonts.Em / Fonts.Spread / 2);
                // The rim is hollow, so that letters can fade without it showing through.
                var hollow = rim > 0 && offset == default ? 1 : 0;
                foreach (ref var vertex in quad)
                {
                    vertex.Kind = (float)FlatKind.Letter;
                    vertex.Softness = wider;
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
        (mesh.Texture, glyph.FirstVertex) = (texture, mesh.Count);
        var side = glyph.Size * PictureSide;
        mesh.Picture(
            new Rect(start + glyph.Position + new Vector2(0, glyph.Size * CapitalMiddle - side / 2), new Vector2(side)),
            source,
            Color.White.WithAlpha(Color.A)
        );
    }

    /// <summary>The id of the link under a point of the screen, or null.</summary>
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

    Vector2 StartOf(in TextGlyph glyph)
    {
        var rect = Rect.Rect;
        var top = rect.Max.Y - (rect.Size.Y - layout.Size.Y) * (1 - alignment.Share(1));
        foreach (ref readonly var line in layout.LineSpan)
            if (glyph.Position.Y <= line.Top && glyph.Position.Y > line.Top - line.Height)
                return new Vector2(rect.Min.X + (rect.Size.X - line.Width) * alignment.Share(0), top);
        return new Vector2(rect.Min.X, top);
    }

    /// <summary>Where a cursor stands before a character: its middle, in the label's space.</summary>
    public Vector2 CaretAt(int character)
    {
        LayOut();
        foreach (ref readonly var line in layout.LineSpan)
        {
            if (character > line.Last + 1 || character == line.Last + 1 && line != layout.LineSpan[^1])
                continue;
            var (x, found) = (0f, false);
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
