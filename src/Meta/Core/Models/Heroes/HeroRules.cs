namespace Pexa.Meta.Models.Hero;

public sealed record HeroSkinModel(int SkinGradeId);

/// <summary>The ids of the colours that a hero may have.</summary>
public sealed record HeroColorsModel(IReadOnlyList<int> SkinColors, IReadOnlyList<int> HairColors);

public sealed record HeroLevelUpSettings(IReadOnlyList<pexaDTO.Currency> Price, int CardsToLevelUp);

/// <summary>A hero's progress in the form that the rule scripts read.</summary>
public record struct HeroState(int Level, int Cards, int PrestigeLevel);
