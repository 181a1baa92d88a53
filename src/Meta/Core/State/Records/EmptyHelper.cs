using static Pexa.Meta.State.PlayerStateConstants;

namespace Pexa.Meta.State;

/// <summary>Tells whether a slot of a list is free. A slot that only contains zeros is not free.</summary>
public static class EmptyHelper
{
    public static bool IsEmpty(this int value) => value == EMPTY_ID;

    public static bool IsEmpty(this long value) => value == EMPTY_ID;

    public static bool IsEmpty(this sbyte value) => value == EMPTY_ID;

    public static bool IsEmpty(this short value) => value == EMPTY_ID;

    public static bool IsEmpty(this Timestamp time) => time.Value.IsEmpty();

    public static bool IsEmpty(this Hero hero) => hero.Id.IsEmpty();

    public static bool IsEmpty(this HeroShard shard) => shard.HeroId.IsEmpty();

    public static bool IsEmpty(this HeroCard card) => card.HeroId.IsEmpty();

    public static bool IsEmpty(this Currency currency) => currency.Type.IsEmpty();

    public static bool IsEmpty(this Order order) => order.Id.IsEmpty();

    public static bool IsEmpty(this OneTimeOffer offer) => offer.Id.IsEmpty();

    public static bool IsEmpty(this Customization items) => items.Type.IsEmpty();

    public static bool IsEmpty(this PickupCustomization pickup) => pickup.Pickup.IsEmpty();

    public static bool IsEmpty(this CustomizationWheelValue slot) => slot.Id.IsEmpty();

    public static bool IsEmpty(this Subscription subscription) => subscription.InApp.IsEmpty();

    public static bool IsEmpty(this PromoOffer offer) => offer.Id.IsEmpty();

    public static bool IsEmpty(this Quest quest) => quest.Id.IsEmpty();

    public static bool IsEmpty(this BattleOneTimeReward reward) => reward.NextRewardTime.IsEmpty();

    public static bool IsEmpty(this GachaBanner banner) => banner.Id.IsEmpty();

    public static bool IsEmpty(this GachaButton button) => button.BannerId.IsEmpty();

    public static bool IsEmpty(this RoadmapPoints points) => points.Type.IsEmpty();

    public static bool IsEmpty(this LootHeroToUpgrade upgrade) => upgrade.Level.IsEmpty() || upgrade.HeroId.IsEmpty();

    public static bool IsEmpty(this BanRecord ban) => ban.Type == BanType.UnknownBanType;

    public static bool IsEmpty(this PlayerAdEntry entry) => entry.Place == AdPlace.Unknown;

    public static bool IsEmpty(this StorageElement setting) => string.IsNullOrWhiteSpace(setting.KeyText);

    public static bool IsEmpty(this RefreshableOffers section) => section.OffersList.All(IsEmpty);
}
