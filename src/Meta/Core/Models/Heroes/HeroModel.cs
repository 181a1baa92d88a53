/*
 * Carries a hero's identity, level range and icon path behind IHero.
 */
namespace Pexa.Meta.Models.Hero;

public sealed record HeroModel(int Id, string NameAlias, int Rarity, int StartLevel, int MaxLevel, string IconPath)
    : IHero;
