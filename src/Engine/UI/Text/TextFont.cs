namespace Engine.UI;

/// <summary>A font that labels can be given by name: a family in a weight, and the fonts that stand in for letters it lacks.
/// After those the usual order of families holds.</summary>
public sealed class TextFont(string name, Fonts fonts, string family, int weight, IReadOnlyList<TextFont> fallbacks)
{
    internal readonly Dictionary<(int weight, int letter), FontFace> Chosen = [];

    public string Name => name;
    public string Family => family;
    public int Weight => weight;
    public IReadOnlyList<TextFont> Fallbacks => fallbacks;

    /// <summary>It has only the letters that <c>fonts.json</c> lists for it, and takes no others.</summary>
    public bool IsStatic => Letters != null;

    internal HashSet<int>? Letters { get; init; }

    internal bool Allows(int letter) => Letters?.Contains(letter) != false;

    /// <summary>Draws the letters of a text ahead of its first showing. Returns those that this font lacks, for one of its
    /// fallbacks.</summary>
    public string AddLetters(string text) => fonts.Prepare(text, this);
}
