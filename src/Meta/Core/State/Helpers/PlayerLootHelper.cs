using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.State;

/// <summary>Tells what some loot contains. Only the first entry of each of its lists is considered. Call <c>IsHave…</c>
/// before <c>Get…</c>.</summary>
public static class PlayerLootHelper
{
    public static LootHeroToUpgrade GetHeroPairForUpgrade(this Loot loot) => loot.HeroesToUpgrade(0);

    public static bool ContainHeroIdForUpgrade(this Loot loot) => !loot.HeroesToUpgrade(0).HeroId.IsEmpty();

    public static HeroCard GetHeroCard(this Loot loot) => loot.Cards(0);

    public static bool IsHaveHeroShard(this Loot loot) => !loot.ShardsList.All(EmptyHelper.IsEmpty);

    public static HeroShard GetShards(this Loot loot)
    {
        if (!loot.IsHaveHeroShard())
            Log.Error("No shard in Loot");
        return loot.Shards(0);
    }

    public static bool IsHaveProfileCustomization(this Loot loot) => IsOfProfile(loot.Customizations(0).Type);

    public static Customization GetProfileCustomization(this Loot loot)
    {
        if (!loot.IsHaveProfileCustomization())
            Log.Error("No profile customization in Loot");
        return loot.Customizations(0);
    }

    public static bool IsHaveCustomization(this Loot loot) => IsOfMatch(loot.Customizations(0).Type);

    public static Customization GetCustomization(this Loot loot)
    {
        if (!loot.IsHaveCustomization())
            Log.Error("No customization in Loot");
        return loot.Customizations(0);
    }

    public static bool HasAds(this Loot loot) => loot.AdObject != AdPlace.Unknown;

    public static bool IsHaveProfileCustomization(this pexaDTO.Loot loot) =>
        loot.Customizations is [var first, ..] && IsOfProfile(first.Type);

    public static bool IsHaveCustomization(this pexaDTO.Loot loot) =>
        loot.Customizations is [var first, ..] && IsOfMatch(first.Type);

    public static bool IsHaveHeroShard(this pexaDTO.Loot loot) => loot.Shards.Count > 0;

    public static bool IsHaveHeroIdForUpgrade(this pexaDTO.Loot loot) => loot.HeroesToUpgrade.Count > 0;

    public static bool IsHaveCurrency(this pexaDTO.Loot loot) => loot.Currencies.Count > 0;

    /// <summary>Whether the loot consists only of items and heroes, and the player already owns all of them. Items of
    /// pending orders count as owned.</summary>
    public static bool IsOwnedBy(this pexaDTO.Loot loot, Player player)
    {
        var otherLoot = loot.Clone();
        otherLoot.Customizations.Clear();
        otherLoot.Shards.Clear();
        if (loot.Equals(otherLoot) || !otherLoot.Equals(new pexaDTO.Loot()))
            return false;
        var items = loot.Customizations.SelectMany(kind => kind.Ids.Select(id => (kind.Type, Id: id)));
        return items.All(item => IsOwnedOrPending((CustomizationType)item.Type, item.Id))
            && loot.Shards.All(shards => player.GetHeroById(shards.HeroId) != null);

        bool IsOwnedOrPending(CustomizationType type, int id) =>
            player.IsCustomizationUnlocked(type, id) || player.IsInPendingOrder(type, id);
    }

    public static int GetPoints(this pexaDTO.Loot loot, RoadmapType type) =>
        loot.Points.FirstOrDefault(points => points.Type == (int)type)?.Amount ?? 0;

    static bool IsOfProfile(int type) =>
        (CustomizationType)type is CustomizationType.Avatar or CustomizationType.Frame or CustomizationType.Bg;

    static bool IsOfMatch(int type) =>
        (CustomizationType)type is CustomizationType.PickupSkin or CustomizationType.Taunt or CustomizationType.Emoji;
}
