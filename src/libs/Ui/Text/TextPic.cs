using System.Globalization;
using System.Text.RegularExpressions;

namespace Kestro.UI.Base;

/// <summary>A label that shows pictures within its lines: <c>&lt;quad name=icons/coin size=40 color=#ffd83d
/// angle=15/&gt;</c>, and <c>atlas</c> for a folder of sprites.</summary>
public partial class TextPic : Label
{
    public enum ImageAlignment
    {
        Top,
        Middle,
        Bottom,
    }

    readonly record struct Picture(Color Tint, float Angle);

    readonly List<Picture> _pictures = [];
    string? _textWithPictures;

    public TextPic() => Built += static (label, mesh) => ((TextPic)label).ApplyPictures(mesh);

    /// <summary>How pictures and letters are aligned to each other within a line.</summary>
    public ImageAlignment VerticalImageAlignment
    {
        get;
        set => SetAndLayOut(ref field, value);
    } = ImageAlignment.Middle;

    /// <summary>Space between all letters and pictures, in hundredths of the text size. A value below zero turns it
    /// off.</summary>
    public float LetterSpacing
    {
        get;
        set => SetAndLayOut(ref field, value);
    } = -1;

    /// <summary>The text as it was set, with its tags.</summary>
    public override string Text
    {
        get => _textWithPictures ?? base.Text;
        set
        {
            _pictures.Clear();
            _textWithPictures = HasMarkup && value?.Contains("<quad ") == true ? value : null;
            base.Text = _textWithPictures == null ? value! : PictureTag().Replace(_textWithPictures, AsSprite);
            if (_textWithPictures != null)
                SetVerticesDirty();
        }
    }

    /// <summary>Escapes text from outside, such as a player's name, so that it can be used within markup.</summary>
    public static string Escape(string text) => text.Replace("<", "<\u200b");

    protected override float SpacingAt(float size) =>
        LetterSpacing < 0 ? base.SpacingAt(size) : size * LetterSpacing / 100;

    /// <summary>Places pictures on the base line. Letters are raised to pictures that are higher, and lower pictures
    /// are raised to the highest one of the line.</summary>
    protected override void ArrangeLine(Span<TextGlyph> line)
    {
        if (_textWithPictures == null)
            return;
        float highestPicture = float.MinValue,
            highestLetter = float.MinValue,
            raised = 0;
        foreach (ref var glyph in line)
        {
            if (glyph.IsPicture)
            {
                var raise = glyph.Size * (PictureSide / 2 - CapitalMiddle);
                glyph.Position.Y += raise;
                raised = MathF.Max(raised, raise);
                highestPicture = MathF.Max(highestPicture, TopOf(glyph));
            }
            else
                highestLetter = MathF.Max(highestLetter, TopOf(glyph));
        }
        if (highestPicture == float.MinValue)
            return;

        // Glyphs are raised by the full difference for top alignment, and by half of it for middle alignment. The
        // largest picture stays in the middle of the line.
        var share = 1 - (int)VerticalImageAlignment / 2f;
        var highest = MathF.Max(highestPicture, highestLetter);
        foreach (ref var glyph in line)
            glyph.Position.Y += share * (highest - (glyph.IsPicture ? TopOf(glyph) : highestLetter)) - raised;
    }

    static float TopOf(in TextGlyph glyph) =>
        glyph.Position.Y + glyph.Size * (CapitalMiddle + (glyph.IsPicture ? PictureSide / 2 : CapitalMiddle));

    [GeneratedRegex("<quad (.*?)/>|<sprite[ =].*?>", RegexOptions.Singleline)]
    private static partial Regex PictureTag();

    [GeneratedRegex(@"([a-zA-Z0-9]+)\s*=\s*([#a-zA-Z0-9/_\-\+\\\.]+)")]
    private static partial Regex Attribute();

    string AsSprite(Match tag)
    {
        // If an attribute is given twice, the last value is used.
        var values = new Dictionary<string, string>();
        foreach (Match attribute in Attribute().Matches(tag.Groups[1].Value))
            values[attribute.Groups[1].Value] = attribute.Groups[2].Value;
        var tint = ColorUtils.TryParseHtml(values.GetValueOrDefault("color", ""), out var color) ? color : Color.White;
        float.TryParse(values.GetValueOrDefault("angle"), CultureInfo.InvariantCulture, out var angle);
        _pictures.Add(new Picture(tint, angle));
        if (!tag.Groups[1].Success)
            return tag.Value;
        var folder = values.TryGetValue("atlas", out var atlas) ? atlas + "/" : "";
        var sprite = $"<sprite={folder}{values.GetValueOrDefault("name")}>";
        return values.TryGetValue("size", out var size) ? $"<size={size}>{sprite}</size>" : sprite;
    }

    void ApplyPictures(FlatMesh mesh)
    {
        if (_textWithPictures == null)
            return;
        var nextPicture = 0;
        for (var first = 0; first < mesh.Count && nextPicture < _pictures.Count; first += 4)
            if (mesh.Vertices[first].Kind == (float)FlatKind.Picture)
                ApplyPicture(mesh.Vertices.Slice(first, 4), _pictures[nextPicture++]);
    }

    void ApplyPicture(Span<FlatVertex> quad, Picture picture)
    {
        var middle = (quad[0].Position + quad[2].Position) / 2;
        var rotation = Matrix3x2.CreateRotation(float.DegreesToRadians(picture.Angle), middle);
        foreach (ref var vertex in quad)
        {
            vertex.Position = Vector2.Transform(vertex.Position, rotation);
            vertex.Color = picture.Tint.WithAlpha(picture.Tint.A * Color.A).Packed;
        }
    }
}
