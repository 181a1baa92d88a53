namespace Pexa.Meta.State;

/// <summary>Shows a hero with other values than the real ones, without changing the state. Values that aren't
/// overridden are those of the real hero.</summary>
public sealed class FakeHeroUnitModel(IReadOnlyHeroUnitModel original) : IReadOnlyHeroUnitModel
{
    int? _level;
    int? _prestige;
    int? _cards;

    public int HeroId => original.HeroId;
    public IHero StaticHeroModel => original.StaticHeroModel;
    public Func<Hero>? DynamicHeroModel => original.DynamicHeroModel;
    public IReadOnlyReactiveProperty<bool> IsUnlocked => original.IsUnlocked;
    public int Level => _level ?? original.Level;
    public int Cards => _cards ?? original.Cards;
    public int Prestige => _prestige ?? original.Prestige;
    public bool IsMaxLevel => Level == StaticHeroModel.MaxLevel;
    public string IconPath => original.IconPath;

    public void OverrideLevel(int level) => _level = level;

    public void OverridePrestige(int prestige) => _prestige = prestige;

    public void OverrideCards(int cards) => _cards = cards;

    public void HideCards() => _cards = -1;
}
