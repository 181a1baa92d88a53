using Kestro.QuibGF.State.Container;

namespace Pexa.Meta.State;

public static class PlayerHeroHelper
{
    public static Hero? GetHeroById(this Player state, int id) => state.HeroesList.Find(hero => hero.Id == id);

    public static bool TryGetHeroById(this Player state, int id, out Hero hero)
    {
        hero = state.GetHeroById(id).GetValueOrDefault();
        return hero.Exists;
    }

    public static bool UpdateHero(this Player player, pexaDTO.Hero heroDTO)
    {
        if (player.TryGetHeroById(heroDTO.Id, out var hero))
            PlayerConverter.FillHero(hero, heroDTO);
        return hero.Exists;
    }

    /// <summary>Adds a hero to the player, and removes the hero's shards.</summary>
    public static void AddHero(this Player player, pexaDTO.Hero heroDTO)
    {
        if (player.HeroesList.Find(EmptyHelper.IsEmpty) is not { } free)
        {
            Log.Error("Cant add new hero. There is not empty id");
            return;
        }
        PlayerConverter.FillHero(free, heroDTO);
        player.RemoveHeroShardById(heroDTO.Id);
    }

    public static void AddOrUpdateHero(this Player player, pexaDTO.Hero heroDTO)
    {
        if (!player.UpdateHero(heroDTO))
            player.AddHero(heroDTO);
    }

    /// <summary>Returns a function that finds the hero in the state that is published when it is called. The result is
    /// null if the player doesn't own the hero now.</summary>
    public static Func<Hero>? HeroGetter(this IReadOnlyStateContainer<Player> container, int id)
    {
        if (container.State.GetHeroById(id) == null)
            return null;
        return () =>
            container.State.GetHeroById(id)
            ?? throw new ArgumentOutOfRangeException(nameof(id), id, "The hero has left the state.");
    }
}
