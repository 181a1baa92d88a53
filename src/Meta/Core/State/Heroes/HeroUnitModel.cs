using Kestro.QuibGF.State.Container;

namespace Pexa.Meta.State;

/// <summary>A hero of the rules, combined with the player's data about them. The values are read from the published
/// state at each access. To be notified of changes, observe the state.</summary>
public interface IReadOnlyHeroUnitModel
{
    int HeroId { get; }
    IHero StaticHeroModel { get; }

    /// <summary>Finds the hero in the published state; null while the hero is locked.</summary>
    Func<Hero>? DynamicHeroModel { get; }
    IReadOnlyReactiveProperty<bool> IsUnlocked { get; }
    int Level { get; }
    int Cards { get; }
    int Prestige { get; }
    bool IsMaxLevel { get; }
    string IconPath { get; }
}

public interface IHeroUnitModel : IReadOnlyHeroUnitModel
{
    void Unlock(Func<Hero>? dynamicModel);
}

public sealed class HeroUnitModel(IHero staticHeroModel, Func<Hero>? dynamicHeroModel) : IHeroUnitModel, IDisposable
{
    readonly ReactiveProperty<bool> _isUnlocked = new(dynamicHeroModel != null);

    public int HeroId => StaticHeroModel.Id;
    public IHero StaticHeroModel => staticHeroModel;
    public Func<Hero>? DynamicHeroModel { get; private set; } = dynamicHeroModel;
    public IReadOnlyReactiveProperty<bool> IsUnlocked => _isUnlocked;
    public int Level => DynamicHeroModel?.Invoke().Level ?? StaticHeroModel.StartLevel;
    public int Cards => DynamicHeroModel?.Invoke().Cards ?? 0;
    public int Prestige => DynamicHeroModel?.Invoke().PrestigeLevel ?? 0;
    public bool IsMaxLevel => DynamicHeroModel?.Invoke().Level == StaticHeroModel.MaxLevel;
    public string IconPath => StaticHeroModel.IconPath;

    public void Unlock(Func<Hero>? dynamicModel)
    {
        DynamicHeroModel = dynamicModel;
        _isUnlocked.Value = true;
    }

    public void Dispose() => _isUnlocked.Dispose();
}

public interface IHeroUnitModelFactory
{
    IHeroUnitModel Create(IHero hero);
}

public sealed class HeroUnitModelFactory(IReadOnlyStateContainer<Player> container) : IHeroUnitModelFactory
{
    public IHeroUnitModel Create(IHero hero) => new HeroUnitModel(hero, container.HeroGetter(hero.Id));
}
