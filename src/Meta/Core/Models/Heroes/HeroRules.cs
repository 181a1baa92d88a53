namespace Pexa.Meta.Models.Hero;

public sealed record HeroSkinModel(int SkinGradeId);

/// <summary>The palette ids that a hero may wear.</summary>
public sealed record HeroColorsModel(IReadOnlyList<int> SkinColors, IReadOnlyList<int> HairColors);

public sealed record HeroLevelUpSettings(IReadOnlyList<pexaDTO.Currency> Price, int CardsToLevelUp);

/// <summary>A hero's progress as the rules get it.</summary>
public record struct HeroState(int Level, int Cards, int PrestigeLevel);
