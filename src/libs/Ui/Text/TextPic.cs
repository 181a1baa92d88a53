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

    public ImageAlignment VerticalImageAlignment { get; set; } = ImageAlignment.Middle;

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
        var overhang = (quad[2].Position.Y - quad[0].Position.Y - ShownSize) / 2;
        var lift = new Vector2(0, overhang * (VerticalImageAlignment - ImageAlignment.Middle));
        var turn = Matrix3x2.CreateRotation(float.DegreesToRadians(picture.Angle), middle);
        foreach (ref var vertex in quad)
        {
            vertex.Position = Vector2.Transform(vertex.Position, turn) + lift;
            vertex.Color = picture.Tint.WithAlpha(picture.Tint.A * Color.A).Packed;
        }
    }
}
