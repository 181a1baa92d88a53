using Engine.Modeling;

namespace Pexa.Common.Character.Skins;

/// <summary>A skin as its author writes it: the plain body is its lowest grade, and each further grade says what is new
/// to the one before.</summary>
public sealed class HeroRecipe : BodyRecipe
{
    /// <summary>The number that players' profiles store; never changed once given.</summary>
    public int Id;

    /// <summary>Numbers of the palette, for players who chose none; 0 keeps the body's own colour.</summary>
    public ushort SkinColor, HairColor;
    public BodyRecipe[] Grades = [];

    /// <summary>All grades, each with what it takes over from the one below.</summary>
    public IEnumerable<BodyRecipe> AllGrades()
    {
        BodyRecipe last = this;
        yield return last;
        foreach (var grade in Grades)
        {
            grade.Inherit(last);
            grade.Place = Place;
            yield return last = grade;
        }
    }
}
