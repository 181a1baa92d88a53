/*
 * Holds one hero's four appearance choices as a value type, so each assignment makes an
 * independent copy. The factory methods fill it from a hero's saved customization or, for a hero
 * not owned, from a skin with the other choices at 0. Update then changes one choice at a time.
 */
namespace Pexa.Meta.Models.Hero;

public enum HeroCustomizationType
{
    SkinGradeId,
    SkinColor,
    HairColor,
    Shader,
}

/// <summary>The outfit, colours and shader that are chosen for a hero.</summary>
public record struct HeroCustomizationSettings(int SkinGradeId, int SkinColor, int HairColor, int ShaderId)
{
    public static HeroCustomizationSettings GetHeroSettings(State.Hero hero)
    {
        var customization = hero.Customization;
        return new(customization.SkinId, customization.SkinColor, customization.HairColor, customization.ShaderId);
    }

    /// <summary>Returns the settings of a hero whom the player doesn't own.</summary>
    public static HeroCustomizationSettings GetLockedHeroSettings(int skinGradeId) => new(skinGradeId, 0, 0, 0);

    /// <summary>
    /// Overwrites this struct with a copy that differs in one field, so call it on a variable,
    /// since changes to a temporary copy are lost. An unknown type throws before anything is
    /// assigned.
    /// </summary>
    public void Update(HeroCustomizationType type, int value) =>
        this = type switch
        {
            HeroCustomizationType.SkinGradeId => this with { SkinGradeId = value },
            HeroCustomizationType.SkinColor => this with { SkinColor = value },
            HeroCustomizationType.HairColor => this with { HairColor = value },
            HeroCustomizationType.Shader => this with { ShaderId = value },
            _ => throw new ArgumentOutOfRangeException(nameof(type), type, null),
        };
}
