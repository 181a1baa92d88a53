using System.Reactive.Subjects;
using Kestro.QuibGF.State.Container;

namespace Pexa.Meta.State;

/// <summary>One unit for each hero of the rules, in their order.</summary>
public interface IHeroUnitsCollection : IDisposable
{
    IReadOnlyDictionary<int, IHeroUnitModel> CollectionMap { get; }

    /// <summary>The id of each hero who lands in a free slot of the state, also when the server's player first
    /// arrives.</summary>
    IObservable<int> OnHeroUnlocked { get; }

    /// <summary>Filters anew at each enumeration.</summary>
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
