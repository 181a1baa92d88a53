namespace Engine.UI;

/// <summary>A named font of <c>fonts.json</c>: a family, a weight, and the fonts that supply letters which the family
/// lacks. After those, the families are asked in their usual order.</summary>
public sealed class TextFont(string name, Fonts fonts, string family, int weight, IReadOnlyList<TextFont> fallbacks)
{
    internal readonly Dictionary<(int weight, int letter), FontFace> Chosen = [];

    public string Name => name;
    public string Family => family;
    public int Weight => weight;
    public IReadOnlyList<TextFont> Fallbacks => fallbacks;

    /// <summary>True if the font is limited to the letters that <c>fonts.json</c> lists for it.</summary>
    public bool IsStatic => Letters != null;

    internal HashSet<int>? Letters { get; init; }

    internal bool Allows(int letter) => Letters?.Contains(letter) != false;

    /// <summary>Draws the letters of a text before they are needed. Returns those that this font lacks, which its
    /// fallbacks must supply.</summary>
    public string AddLetters(string text) => fonts.Prepare(text, this);
}
