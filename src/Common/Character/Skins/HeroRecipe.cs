using Engine.Modeling;

namespace Pexa.Common.Character.Skins;

/// <summary>A skin as its author writes it: the plain body is its lowest grade, and each further grade says what is new
/// to the one before.</summary>
public sealed class HeroRecipe : BodyRecipe
{
    /// <summary>The number that players' profiles store; never changed once given.</summary>
    public int Id;

    /// <summary>Colours of the palette for players who chose none. What is painted <c>skin</c> has the first, what is painted
    /// <c>hair</c> the second, <c>skin2</c> and <c>hair2</c> are darker shades of them.</summary>
    public string SkinColor = "",
        HairColor = "";
    public BodyRecipe[] Grades = [];

    /// <summary>Shaders that players may choose in place of the usual one.</summary>
    public string[] Shaders = [];

    /// <summary>What the shader takes for the colours that a player chose.</summary>
    static readonly (string name, string color)[] Chosen =
    [
        ("skin", "#ff0000"),
        ("skin2", "#c40000"),
        ("hair", "#00ff00"),
        ("hair2", "#00c400"),
    ];

    /// <summary>All grades, each with what it takes over from the one below.</summary>
    public IEnumerable<BodyRecipe> AllGrades()
    {
        Paint(this);
        BodyRecipe last = this;
        yield return last;
        foreach (var grade in Grades)
        {
            Paint(grade);
            grade.Inherit(last);
            grade.Place = Place;
            yield return last = grade;
        }
    }

    /// <summary>Lets a body, or what it wears, have the colours that players choose.</summary>
    public static void Paint(BodyRecipe body)
    {
        foreach (var (name, color) in Chosen)
            body.Colors.TryAdd(name, color);
    }
}
