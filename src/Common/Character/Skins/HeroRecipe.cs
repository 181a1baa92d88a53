using Engine.Modeling;

namespace Pexa.Common.Character.Skins;

/// <summary>A skin as it is authored: the object itself describes the lowest grade, and each further grade lists only
/// its differences from the one before.</summary>
public sealed class HeroRecipe : BodyRecipe
{
    /// <summary>The id that players' profiles store, so it must never change.</summary>
    public int Id;

    /// <summary>Colours of the palette for players who chose none. <see cref="SkinColor"/> is used for what is painted
    /// <c>skin</c>, <see cref="HairColor"/> for <c>hair</c>; <c>skin2</c> and <c>hair2</c> are darker shades of
    /// them.</summary>
    public string SkinColor = "",
        HairColor = "";
    public BodyRecipe[] Grades = [];

    /// <summary>Names of the shaders that can replace the standard one.</summary>
    public string[] Shaders = [];

    /// <summary>Key colours that the shader replaces by the colours that the player chose.</summary>
    static readonly (string name, string color)[] Chosen =
    [
        ("skin", "#ff0000"),
        ("skin2", "#c40000"),
        ("hair", "#00ff00"),
        ("hair2", "#00c400"),
    ];

    /// <summary>Returns all grades from the lowest up; each has inherited what it doesn't define from the one
    /// below.</summary>
    public IEnumerable<BodyRecipe> AllGrades()
    {
        Paint(this);
        BodyRecipe last = this;
        yield return last;
        foreach (var grade in Grades)
        {
            Paint(grade);
            grade.Inherit(last);
            grade.File = File;
            yield return last = grade;
        }
    }

    /// <summary>Adds the names of the colours that players choose to a body, or to something worn.</summary>
    public static void Paint(BodyRecipe body)
    {
        foreach (var (name, color) in Chosen)
            body.Colors.TryAdd(name, color);
    }
}
