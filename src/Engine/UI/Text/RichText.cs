/*
 * Turns marked-up text into parallel arrays that hold, for each visible letter, its index in the
 * source and the index of its style. Read walks the source once; Apply consumes a tag by changing
 * the current style, and Add stores a letter with the style then in force. The result stays valid
 * until the next Read, which reuses the arrays, so a label that tries several sizes must read its
 * text again for each.
 */
using System.Globalization;
using Engine.Rendering;

namespace Engine.UI;

/// <summary>How a part of a text differs from the rest of its label.</summary>
record struct TextStyle(Color? Color, float Size, int Weight, string? Link, string? Sprite, float Transparency = 0);

/// <summary>Text without its markup: the letters, where each was in the source, and its style. The tags are b, color,
/// alpha, size (points, percent, or + and - points), font-weight, link and sprite. Unknown tags are shown as
/// text.</summary>
sealed class RichText
{
    const char Picture = '\ufffc';

    char[] letters = new char[32];
    int[] sources = new int[32];
    /// <summary>
    /// Indices into the list of styles, which Add therefore keeps to 255 entries.
    /// </summary>
    byte[] styles = new byte[32];
    readonly List<TextStyle> all = [];
    readonly List<(string tag, TextStyle before)> open = [];

    public int Length { get; private set; }
    public ReadOnlySpan<char> Letters => letters.AsSpan(0, Length);

    public int SourceOf(int letter) => sources[letter];

    public int StyleOf(int letter) => styles[letter];

    public TextStyle this[int style] => all[style];

    public void Read(ReadOnlySpan<char> text, bool hasMarkup, float size, int weight)
    {
        Length = 0;
        all.Clear();
        open.Clear();
        // Style 0 exists even for an empty text, so that the layout can take a line height from
        // it.
        all.Add(new TextStyle(null, size, weight, null, null));
        var style = all[0];
        for (var i = 0; i < text.Length; i++)
        {
            // The tag needs at least one character, so "<>" stays text and Apply can look at the
            // first one.
            if (
                hasMarkup
                && text[i] == '<'
                && text[i..].IndexOf('>') is > 1 and var end
                && Apply(text.Slice(i + 1, end - 1), ref style, size)
            )
            {
                // The picture takes up one letter; clearing the name keeps the letters after it
                // from being pictures too.
                if (style.Sprite != null)
                {
                    Add(Picture, i, style);
                    style.Sprite = null;
                }
                i += end;
            }
            else if (text[i] != '\r')
                Add(text[i], i, style);
        }
    }

    void Add(char letter, int source, in TextStyle style)
    {
        if (Length == letters.Length)
        {
            Array.Resize(ref letters, Length * 2);
            Array.Resize(ref sources, Length * 2);
            Array.Resize(ref styles, Length * 2);
        }
        // Only the latest style is compared, so "a<b>b</b>c" stores three. Once the list is full,
        // further letters take its last style.
        if (all[^1] != style && all.Count < 255)
            all.Add(style);
        letters[Length] = letter;
        sources[Length] = source;
        styles[Length] = (byte)(all.Count - 1);
        Length++;
    }

    bool Apply(ReadOnlySpan<char> tag, ref TextStyle style, float baseSize)
    {
        if (tag[0] == '/')
        {
            // Closing a tag also undoes those opened within it: after "<b><size=30>x</b>", a
            // "</size>" finds no partner and is shown as text.
            for (var i = open.Count - 1; i >= 0; i--)
            {
                if (!tag[1..].SequenceEqual(open[i].tag))
                    continue;
                style = open[i].before;
                open.RemoveRange(i, open.Count - i);
                return true;
            }
            return false;
        }
        var cut = tag.IndexOf('=');
        var name = cut < 0 ? tag.ToString() : tag[..cut].ToString();
        var value = cut < 0 ? "" : tag[(cut + 1)..].Trim('"').ToString();
        var before = style;
        switch (name)
        {
            case "b":
                style.Weight = Math.Max(700, style.Weight + 100);
                break;
            case "color" when Color.TryHex(value, out var color):
                style.Color = color;
                break;
            case "alpha"
                when value is ['#', .. var hex] && byte.TryParse(hex, NumberStyles.HexNumber, null, out var alpha):
                style.Transparency = 1 - alpha / 255f;
                break;
            case "size" when SizeOf(value, baseSize) is > 0 and var size:
                style.Size = size;
                break;
            case "font-weight" when int.TryParse(value, out var weight):
                style.Weight = weight;
                break;
            case "link":
                style.Link = value;
                break;
            // A sprite has no closing tag, so it is not added to the open ones.
            case "sprite" or "sprite name":
                style.Sprite = value;
                return true;
            default:
                return false;
        }
        open.Add((name, before));
        return true;
    }

    /// <summary>
    /// Returns 0 for an unreadable number, which makes Apply refuse the tag. With a base of 24,
    /// "150%" gives 36, "+6" gives 30 and "30" stays 30.
    /// </summary>
    static float SizeOf(string text, float baseSize) =>
        !float.TryParse(text.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? 0
        : text[^1] == '%' ? baseSize * number / 100
        : text[0] is '+' or '-' ? baseSize + number
        : number;
}
