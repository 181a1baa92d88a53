using System.Reactive.Subjects;
using Kestro.QuibGF.State.Container;

namespace Pexa.Meta.State;

/// <summary>Contains all heroes of the rules, in their order.</summary>
public interface IHeroUnitsCollection : IDisposable
{
    IReadOnlyDictionary<int, IHeroUnitModel> CollectionMap { get; }

    /// <summary>Gives the id of each hero whom the player receives. It also fires for all owned heroes when the player
    /// is first loaded from the server.</summary>
    IObservable<int> OnHeroUnlocked { get; }

    /// <summary>Returns the heroes that are unlocked or locked at the time when the result is enumerated.</summary>
    IEnumerable<IHeroUnitModel> GetFilteredCollection(bool unlocked);
    void GetHeroesCollections(out List<IHeroUnitModel> unlocked, out List<IHeroUnitModel> locked);
}

public sealed class HeroUnitsCollection(
    IReadOnlyStateContainer<Player> playerState,
    IEnumerable<IHero> allHeroes,
    IHeroUnitModelFactory heroUnitModelFactory
) : IHeroUnitsCollection, IInitializable
{
    readonly Subject<int> _onHeroUnlocked = new();
    readonly OrderedDictionary<int, IHeroUnitModel> _heroesCollectionMap = [];
    readonly CompositeDisposable _disposable = [];

    public IReadOnlyDictionary<int, IHeroUnitModel> CollectionMap => _heroesCollectionMap;

    public IObservable<int> OnHeroUnlocked => _onHeroUnlocked;

    public void Initialize()
    {
        foreach (var hero in allHeroes)
            _heroesCollectionMap.Add(hero.Id, heroUnitModelFactory.Create(hero));

        var added = playerState.ObserveAdd(
            (state, i) => state.Heroes(i),
            state => state.HeroesLength,
            EmptyHelper.IsEmpty
        );
        _disposable.Add(added.Subscribe(slot => Unlock(slot.Item.Id)));
    }

    public IEnumerable<IHeroUnitModel> GetFilteredCollection(bool unlocked) =>
        _heroesCollectionMap.Values.Where(hero => hero.IsUnlocked.Value == unlocked);

    public void GetHeroesCollections(out List<IHeroUnitModel> unlocked, out List<IHeroUnitModel> locked)
    {
        unlocked = [.. GetFilteredCollection(true)];
        locked = [.. GetFilteredCollection(false)];
    }

    public void Dispose()
    {
        _disposable.Dispose();
        _onHeroUnlocked.OnCompleted();
    }

    void Unlock(int id)
    {
        _heroesCollectionMap[id].Unlock(playerState.HeroGetter(id));
        _onHeroUnlocked.OnNext(id);
    }
}
