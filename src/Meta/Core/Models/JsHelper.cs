using Pexa.Meta.State;

namespace Pexa.Meta.Models.Common;

/// <summary>Converts the player's lists to the maps that the rule scripts take, in the same order.</summary>
public static class JsHelper
{
    public static JsDictionary<TKey, TValue> ToJs<TKey, TValue>(this IDictionary<TKey, TValue> data)
        where TKey : notnull => new(data);

    /// <summary>Returns the player's currencies by type. Amounts are cut to their low 32 bits.</summary>
    public static JsDictionary<int, int> CurrencyToJs(this Player player) =>
        Map(player.CurrenciesList, currency => currency.Type, currency => (int)currency.Amount);

    public static JsDictionary<int, HeroState> GetHeroesJs(this Player player) =>
        Map(player.HeroesList, hero => hero.Id, hero => new HeroState(hero.Level, hero.Cards, hero.PrestigeLevel));

    public static JsDictionary<int, int> GetShardsJs(this Player player) =>
        Map(player.HeroShardsList, shard => shard.HeroId, shard => shard.Count);

    /// <summary>Returns the ids of the player's items by kind. Free slots are included as -1. If a kind is spread over
    /// several entries, they are joined.</summary>
    public static JsDictionary<int, int[]> GetProfileCustomizationJs(this Player player)
    {
        var map = new JsDictionary<int, int[]>();
        foreach (var items in player.PlayerCustomization.AllCustomizationsList.Where(items => !items.IsEmpty()))
            map[items.Type] = [.. map.GetValueOrDefault(items.Type, []), .. items.IdsList];
        return map;
    }

    static JsDictionary<int, TValue> Map<TSlot, TValue>(
        IEnumerable<TSlot> slots,
        Func<TSlot, int> key,
        Func<TSlot, TValue> value
    )
    {
        var map = new JsDictionary<int, TValue>();
        foreach (var slot in slots.Where(slot => !key(slot).IsEmpty()))
            map.Add(key(slot), value(slot));
        return map;
    }
}
