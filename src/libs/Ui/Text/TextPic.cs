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
    string? _written;

    public TextPic() => Built += static (label, mesh) => ((TextPic)label).DressPictures(mesh);

    /// <summary>How pictures and letters of one line stand to each other.</summary>
    public ImageAlignment VerticalImageAlignment
    {
        get;
        set => SetAndLayOut(ref field, value);
    } = ImageAlignment.Middle;

    /// <summary>Hundredths of the text size between all signs; below zero it is off.</summary>
    public float LetterSpacing
    {
        get;
        set => SetAndLayOut(ref field, value);
    } = -1;

    /// <summary>As it was written, with its tags.</summary>
    public override string Text
    {
        get => _written ?? base.Text;
        set
        {
            _pictures.Clear();
            _written = HasMarkup && value?.Contains("<quad ") == true ? value : null;
            base.Text = _written == null ? value! : PictureTag().Replace(_written, AsSprite);
            if (_written != null)
                SetVerticesDirty();
        }
    }

    /// <summary>Text from outside, such as a player's name, made safe to stand within markup.</summary>
    public static string Escape(string text) => text.Replace("<", "<\u200b");

    protected override float SpacingAt(float size) =>
        LetterSpacing < 0 ? base.SpacingAt(size) : size * LetterSpacing / 100;

    /// <summary>Pictures stand on the base line. Letters rise to those that are higher, and lower ones to the highest
    /// of the line.</summary>
    protected override void ArrangeLine(Span<TextGlyph> line)
    {
        if (_written == null)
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

        // The whole way for the upper edge, half of it for the middle. The largest picture stays in the middle of the
        // line.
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
        // Of an attribute that is named twice the last value holds.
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

    void DressPictures(FlatMesh mesh)
    {
        if (_written == null)
            return;
        var next = 0;
        for (var first = 0; first < mesh.Count && next < _pictures.Count; first += 4)
            if (mesh.Vertices[first].Kind == (float)FlatKind.Picture)
                Dress(mesh.Vertices.Slice(first, 4), _pictures[next++]);
    }

    void Dress(Span<FlatVertex> quad, Picture picture)
    {
        var middle = (quad[0].Position + quad[2].Position) / 2;
        var turn = Matrix3x2.CreateRotation(float.DegreesToRadians(picture.Angle), middle);
        foreach (ref var vertex in quad)
        {
            vertex.Position = Vector2.Transform(vertex.Position, turn);
            vertex.Color = picture.Tint.WithAlpha(picture.Tint.A * Color.A).Packed;
        }
    }
}
