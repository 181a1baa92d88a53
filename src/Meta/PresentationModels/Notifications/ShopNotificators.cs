using Pexa.Meta.Models.Gacha;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The daily offers that are paid for by watching an advertisement. They are read once, when the menus open.
/// </summary>
public sealed class ShopAdsNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType,
    IReadOnlyStateContainer<Player> state,
    IMediator mediator
) : PersistentCollectionNotificator(storage, iconType), IShopAdsNotificator
{
    protected override NotificatorKey GetValueKey => NotificatorKey.ShopAdsCard;

    protected override void OnInitialize(CompositeDisposable subscriptions)
    {
        var placements = mediator.Dispatch(new AdvertisementQuery.GetAvailableAdPlacements());
        var offers = state
            .State.Shop.OffersList.Where(section => section.ShopType == (int)pexaDTO.ShopType.DailyShop)
            .SelectMany(section => section.OffersList);
        SetPossibleNotificationTargets(
            offers.Where(offer => CanBeWatched(offer.Offer.Loot)).Select(offer => offer.Id),
            setAsConsumed: false
        );

        bool CanBeWatched(Loot loot) => loot.HasAds() && placements.Contains(loot.AdObject.MetaStateToDto());
    }
}

public sealed class FreeOfferVisitedNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType,
    IReadOnlyStateContainer<Player> state,
    IMediator mediator
) : PersistentCollectionNotificator(storage, iconType), IFreeOfferVisitedNotificator
{
    protected override NotificatorKey GetValueKey => NotificatorKey.FreeOffer;

    IEnumerable<int> OffersWithBadge =>
        mediator
            .Dispatch(new FreeOfferQuery.GetAvailableFreeOffers())
            .Where(offer => offer.ShowNotification)
            .Select(offer => offer.Id);

    protected override void OnInitialize(CompositeDisposable subscriptions) =>
        subscriptions.Add(
            state
                .Observe(player => player.FreeOffers)
                .Subscribe(_ => SetPossibleNotificationTargets(OffersWithBadge, setAsConsumed: false))
        );
}

/// <summary>
/// The gacha badge. It stands either for the banners that are configured to have a badge or for the player's gacha
/// keys, whichever changed last.
/// </summary>
public sealed class GachaNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType,
    IMediator mediator,
    IReadOnlyStateContainer<Player> state
) : PersistentCollectionNotificator(storage, iconType), IGachaNotificator
{
    /// <summary>The id that stands for the player's keys among the ids of the banners.</summary>
    public const int GACHA_KEY = -1;

    protected override NotificatorKey GetValueKey => NotificatorKey.NewGacha;

    protected override void OnInitialize(CompositeDisposable subscriptions)
    {
        subscriptions.Add(state.Observe(player => player.GachaData).Subscribe(_ => ShowBanners()));
        subscriptions.Add(state.Observe(KeysOf).Subscribe(ShowKeys));
    }

    static long KeysOf(Player player) =>
        player.GetCurrencyAmountByType(CurrencyConstants.GACHA1)
        + player.GetCurrencyAmountByType(CurrencyConstants.GACHA2);

    void ShowBanners()
    {
        var active = mediator
            .Dispatch(new GachaQuery.GetAllActiveGachaQuery(GachaSortingMode.None))
            .Select(banner => banner.Id);
        var bannersWithBadge = active
            .Where(id => mediator.Dispatch(new GachaQuery.GetGachaSettings(id)).ShowNotify)
            .ToArray();
        if (bannersWithBadge.Length > 0)
            SetPossibleNotificationTargets(bannersWithBadge, setAsConsumed: false);
    }

    void ShowKeys(long count)
    {
        if (count > 0)
            SetPossibleNotificationTargets([GACHA_KEY], setAsConsumed: false);
        else
            Consume(GACHA_KEY);
    }
}
