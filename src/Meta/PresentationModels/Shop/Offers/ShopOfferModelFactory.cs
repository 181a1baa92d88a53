using Pexa.Meta.Models;
using Pexa.Meta.Models.FreeOffer;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Shop;
using Pexa.Meta.Platform.Advertising;
using CustomizationType = pexaDTO.CustomizationType;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.PresentationModels;

public interface IShopOfferModelFactory
{
    IShopOfferBasePresentationModel CreateResourceOffer(ShopOfferModel offer, OfferPlace place);
    IShopOfferBasePresentationModel CreateComplexOffer(ShopOfferModel offer, OfferPlace place);
    IShopOfferBasePresentationModel CreateProfileCustomizationOffer(ShopOfferModel offer, OfferPlace place);
    IShopOfferBasePresentationModel CreateCustomizationOffer(ShopOfferModel offer, OfferPlace place);
    IShopOfferBasePresentationModel CreateUnlockOffer(ShopOfferModel offer, OfferPlace place);
    IShopOfferBasePresentationModel CreateUpgradeOffer(ShopOfferModel offer, OfferPlace place);

    /// <summary>Chooses the kind by the offer's layout and loot. Null if there is none for it.</summary>
    IShopOfferBasePresentationModel? CreateOffer(ShopOfferModel offer, OfferPlace place);
    IShopOfferAdsPresentationModel CreateAdsOffer(
        ShopOfferModel offer,
        ShopType shopType,
        IShopNotificatorUnit notificator,
        ICollection<IDisposable> disposable
    );
    IShopPromoCodeModel CreatePromoCodeModel();
    IShopOfferSubscription CreateSubscriptionFreeOffer(
        FreeOfferModel offer,
        ICollection<IDisposable> disposable,
        Action? onBuy
    );
}

/// <summary>Makes the cells of offers, and ties their buttons to the way they are bought. One purchase or ad runs at a time.</summary>
public sealed class ShopOfferModelFactory(
    IMetaNavigator navigator,
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    IRewardDataFactory rewardData,
    IRewardModelFactory rewardModels,
    IWheelCustomizationCardFactory wheelCards,
    IHeroUnitsCollection heroes,
    RarityConfig rarities,
    IItemSizeProvider sizes,
    ILocalizationProvider localization,
    IShopOfferPurchaseModel purchases,
    PoolableContainerConfig containers,
    IShopOfferAdsFactory adOffers,
    IRewardCardModelFactory rewardCards,
    IDialogDataQueue dialogs,
    IShopOfferButtonWithPriceFactory buttons,
    IFreeOfferVisitedNotificator freeOfferBadges,
    IPendingCurrencyAnimation pendingAnimation,
    IAdvertisement advertisement
) : IShopOfferModelFactory, IDisposable
{
    /// <summary>Seconds for the browser to come up before a free offer's reward does.</summary>
    public const float SUB_DELAY = 0.5f;

    readonly SerialDisposable _flow = new();
    readonly SerialDisposable _freeReward = new();

    public IShopOfferBasePresentationModel? CreateOffer(ShopOfferModel offer, OfferPlace place) =>
        offer switch
        {
            { Visual.Layout: OfferLayout.SQUARE or OfferLayout.IMAGE } => CreateComplexOffer(offer, place),
            _ when offer.Loot.IsHaveProfileCustomization() => CreateProfileCustomizationOffer(offer, place),
            _ when offer.Loot.IsHaveCustomization() => CreateCustomizationOffer(offer, place),
            _ when offer.Loot.IsHaveHeroShard() => CreateUnlockOffer(offer, place),
            _ when offer.Loot.IsHaveHeroIdForUpgrade() => CreateUpgradeOffer(offer, place),
            _ when offer.Loot.IsHaveCurrency() => CreateResourceOffer(offer, place),
            _ => null,
        };

    public IShopOfferBasePresentationModel CreateResourceOffer(ShopOfferModel offer, OfferPlace place)
    {
        var card = string.IsNullOrEmpty(offer.Visual?.Image)
            ? CardOf(offer.Loot, hideCount: true, hideCountInner: true)
            : null;
        var model = new ShopOfferResourcePresentationModel(offer, place, buttons, mediator, pendingAnimation, card);
        var flight = model.CurrencyAnimationHandle;
        var purchase = offer.HasInApp
            ? BuyInStore(offer, place).Do(_ => flight.ScheduleLoot(offer.Loot))
            : purchases.EnqueueResourceOffer(offer, place.Shop, flight);
        return StartOnClick(model, purchase);
    }

    public IShopOfferBasePresentationModel CreateComplexOffer(ShopOfferModel offer, OfferPlace place)
    {
        var (loot, isBought) = AsDealt(offer, place.Shop);
        var rewards = rewardData
            .Create(loot)
            .Where(RewardModelFactory.HasCard)
            .OrderByDescending(reward => reward.Type)
            .ToList();
        var cardPlace =
            ShopComplexOfferPresentationModel.IsLong(offer) ? CardContainerPlace.LongOffer
            : rewards.Count > ShopComplexOfferPresentationModel.ItemsInRow ? CardContainerPlace.BigOffer
            : CardContainerPlace.Default;

        var cells = rewards.Select(reward => CreateBundleCell(reward, containers.GetCardSettings(cardPlace)));
        if (cardPlace == CardContainerPlace.BigOffer)
            cells = cells
                .Chunk(ShopComplexOfferPresentationModel.ItemsInRow)
                .Select(row => new PoolableScrollContainerModel(
                    row,
                    sizes,
                    containers.GetSettings(ScrollContainerPlace.BigOffer)
                ));

        var preview =
            offer.PreviewLoot == null ? null : CardOf(offer.PreviewLoot, hideCount: false, hideCountInner: false);
        var model = new ShopComplexOfferPresentationModel(
            offer,
            place,
            buttons,
            isBought,
            new(cells),
            rewards.Count,
            preview
        );
        return Sell(model, offer, place, purchases.EnqueueComplexOffer(offer, place.Shop));
    }

    public IShopOfferBasePresentationModel CreateProfileCustomizationOffer(ShopOfferModel offer, OfferPlace place)
    {
        var (loot, isBought) = AsDealt(offer, place.Shop);
        var (type, id) = loot.FirstItem();
        var preview = mediator.Dispatch(new ProfileQuery.GetProfilePreviewSingle(type, id));
        var name = LabelModel.FromLabelWithPlaceholderModel(preview.Alias, localization);
        var element = new ProfileCustomizationElementModel(
            preview,
            type,
            selection: null,
            decorationRequested: false,
            name
        );
        var model = new ShopOfferProfileCustomizationPresentationModel(offer, place, buttons, isBought, element);
        return Sell(model, offer, place, purchases.EnqueueProfileCustomizationOffer(offer, place.Shop));
    }

    public IShopOfferBasePresentationModel CreateCustomizationOffer(ShopOfferModel offer, OfferPlace place)
    {
        var (loot, isBought) = AsDealt(offer, place.Shop);
        var (type, id) = loot.FirstItem();
        var purchase = purchases.EnqueueCustomizationOffer(offer, place.Shop, type);
        if (type == CustomizationType.PickupSkin)
        {
            var pickup = mediator.Dispatch(new CustomizationQuery.GetPickupById(id));
            var toyCard = CardOf(offer.Loot, hideCount: true, hideCountInner: false);
            return Sell(
                new ShopOfferPickUpPresentationModel(offer, place, buttons, isBought, pickup, toyCard),
                offer,
                place,
                purchase
            );
        }
        var rarity =
            type == CustomizationType.Emoji
                ? mediator.Dispatch(new CustomizationQuery.GetEmojiById(id)).Rarity
                : mediator.Dispatch(new CustomizationQuery.GetTauntById(id)).Rarity;
        var card = wheelCards.CreatePredefined(
            id,
            type.ConvertFromCustomizationType(),
            EmojiCardAnimationType.Loop,
            CardSizeType.Default
        );
        return Sell(
            new ShopOfferCustomizationPresentationModel(offer, place, buttons, isBought, card, rarity),
            offer,
            place,
            purchase
        );
    }

    public IShopOfferBasePresentationModel CreateUnlockOffer(ShopOfferModel offer, OfferPlace place)
    {
        var (loot, isBought) = AsDealt(offer, place.Shop);
        var model = new ShopOfferUnlockPresentationModel(offer, place, buttons, isBought, loot.Shards[0], mediator);
        return Sell(model, offer, place, purchases.EnqueueHeroUnlockOffer(offer, place.Shop));
    }

    public IShopOfferBasePresentationModel CreateUpgradeOffer(ShopOfferModel offer, OfferPlace place)
    {
        var (loot, isBought) = AsDealt(offer, place.Shop);
        var hero = heroes.CollectionMap[loot.HeroesToUpgrade[0].HeroId];
        var rarity = rarities.GetRaritySettings(hero.StaticHeroModel.Rarity);
        var model = new ShopOfferHeroPresentationModel(hero, state, mediator, rarity, buttons, offer, place, isBought);
        return Sell(model, offer, place, purchases.EnqueueHeroUpgradeOffer(offer, place.Shop));
    }

    public IShopOfferAdsPresentationModel CreateAdsOffer(
        ShopOfferModel offer,
        ShopType shopType,
        IShopNotificatorUnit notificator,
        ICollection<IDisposable> disposable
    )
    {
        var model = adOffers.Create(offer, new(shopType, disposable), notificator.AdsNotificator);
        disposable.Add(model.OnClick.Subscribe(_ => WatchAd(model, offer)));
        return model;
    }

    public IShopPromoCodeModel CreatePromoCodeModel() => new ShopPromoCodeModel(mediator, dialogs);

    public IShopOfferSubscription CreateSubscriptionFreeOffer(
        FreeOfferModel offer,
        ICollection<IDisposable> disposable,
        Action? onBuy
    )
    {
        var model = new ShopOfferSubscriptionPresentationModel(offer, mediator, state, freeOfferBadges);
        disposable.Add(
            model.OnBuy.Subscribe(_ =>
            {
                onBuy?.Invoke();
                _freeReward.Disposable = Streams.After(SUB_DELAY).Subscribe(_ => navigator.OpenReward());
            })
        );
        return model;
    }

    public void Dispose()
    {
        _flow.Dispose();
        _freeReward.Dispose();
    }

    /// <summary>Of an offer that can be had once, the player state has the last word.</summary>
    (pexaDTO.Loot Loot, bool IsBought) AsDealt(ShopOfferModel offer, ShopType shop) =>
        state.State.Shop.GetOneTimeOfferById(shop, offer.Id) is { } dealt
            ? (dealt.Offer.Loot.ToDto(), dealt.Bought)
            : (offer.Loot, false);

    IRewardPresentationModel CardOf(pexaDTO.Loot loot, bool hideCount, bool hideCountInner) =>
        rewardModels.Create(rewardData.Create(loot).First(), RewardPreset.Default, hideCount, hideCountInner);

    IPoolablePresentationModel CreateBundleCell(RewardData reward, ResizableCardSettings settings)
    {
        var model = rewardModels.Create(
            reward,
            RewardPreset.Default,
            hideCount: true,
            hideCountInner: reward.Type != RewardDataType.Currency
        );
        if (reward.Type == RewardDataType.HeroCard)
        {
            var card = rewardCards.CreateHeroCardInsideOfferReward(reward, CardSizeType.Default);
            (card as IHeroCardPresentationModel)?.SetUnlocked();
            model.OverrideRewardModel(card);
        }
        return new CardContainerModel(model, settings, sizes);
    }

    IShopOfferBasePresentationModel Sell(
        IShopOfferBasePresentationModel model,
        ShopOfferModel offer,
        OfferPlace place,
        IObservable<ShopOfferModel> confirmation
    )
    {
        // What the player has won elsewhere since the offer was made is theirs already, and the server refuses to sell it.
        var loot = AsDealt(offer, place.Shop).Loot;
        place.Disposable.Add(state.Observe(loot.IsOwnedBy).Where(isOwned => isOwned).Subscribe(_ => model.SetBought()));
        return StartOnClick(model, offer.HasInApp ? BuyInStore(offer, place) : confirmation);
    }

    IShopOfferBasePresentationModel StartOnClick(
        IShopOfferBasePresentationModel model,
        IObservable<ShopOfferModel> purchase
    )
    {
        var place = model.Offer.Place;
        place.Disposable.Add(model.OnClick.Subscribe(_ => Start(purchase, model.Offer.Model, place)));
        return model;
    }

    // The store asks by itself.
    IObservable<ShopOfferModel> BuyInStore(ShopOfferModel offer, OfferPlace place) =>
        navigator.OnShopBuyButtonClick(offer, place.Shop).Select(_ => offer);

    void Start(IObservable<ShopOfferModel> purchase, ShopOfferModel offer, OfferPlace place)
    {
        var running = purchase.Subscribe(
            bought => place.OnComplete?.Invoke(bought),
            error => Log.Info($"Offer {offer.Id} was not bought: {error.Message}")
        );
        if (offer.HasInApp)
            place.Disposable.Add(running);
        else
            _flow.Disposable = running;
    }

    void WatchAd(IShopOfferAdsPresentationModel model, ShopOfferModel offer)
    {
        Log.Info("Click and try show offer ");
        var adPlace = AsDealt(offer, model.ShopType).Loot.AdObject;
        _flow.Disposable = advertisement
            .TryShowVideo(adPlace)
            .Where(wasWatched => wasWatched)
            .SelectMany(_ => Confirm())
            .Subscribe(_ => ShowReward());

        IObservable<Unit> Confirm()
        {
            Log.Info("[Advertisement] Giving reward");
            var loot = mediator.Dispatch(new AdvertisementQuery.GenerateAdvertisingLoot(adPlace));
            return mediator.Dispatch(
                new AdvertisementCommand.ConfirmAdvertisement(
                    adPlace,
                    loot,
                    LootStorageType.Queue,
                    offer,
                    model.ShopType
                )
            );
        }

        void ShowReward()
        {
            navigator.OpenReward();
            model.OnAdSuccessfulShown();
        }
    }
}

static class OfferLoot
{
    public static (CustomizationType Type, int Id) FirstItem(this pexaDTO.Loot loot) =>
        ((CustomizationType)loot.Customizations[0].Type, loot.Customizations[0].Ids[0]);
}
