/*
 * Turns offers from the shop into cards and runs what happens when they are clicked. CreateOffer
 * selects a Create method, which builds the card and an observable for its purchase.
 * ConnectPurchase or StartOnClick ties the two together, and a click subscribes to the observable
 * through Start. Advertisements take their own path through WatchAd, but share the slot for the
 * running purchase. The click subscriptions go to the collection that the caller passes in, so the
 * caller ends them, while Dispose ends what this factory runs itself.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.FreeOffer;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Shop;
using Pexa.Meta.Platform.Advertising;
using CustomizationType = pexaDTO.CustomizationType;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The methods for a single kind of loot take the first item of that kind without checking that
/// there is one. CreateOffer makes that check, so a caller that isn't sure of the loot should use
/// it.
/// </summary>
public interface IShopOfferModelFactory
{
    IShopOfferBasePresentationModel CreateResourceOffer(ShopOfferModel offer, OfferContext context);
    IShopOfferBasePresentationModel CreateComplexOffer(ShopOfferModel offer, OfferContext context);
    IShopOfferBasePresentationModel CreateProfileCustomizationOffer(ShopOfferModel offer, OfferContext context);
    IShopOfferBasePresentationModel CreateCustomizationOffer(ShopOfferModel offer, OfferContext context);
    IShopOfferBasePresentationModel CreateUnlockOffer(ShopOfferModel offer, OfferContext context);
    IShopOfferBasePresentationModel CreateUpgradeOffer(ShopOfferModel offer, OfferContext context);

    /// <summary>Creates the card that fits the offer's layout and loot; null if no kind of card does.</summary>
    IShopOfferBasePresentationModel? CreateOffer(ShopOfferModel offer, OfferContext context);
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

/// <summary>
/// Creates the cards of offers, and connects their buttons to the purchase. Only one purchase or advertisement runs at
/// a time.
/// </summary>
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
    IAdvertisement advertisement,
    IToastPublisher toasts
) : IShopOfferModelFactory, IDisposable
{
    /// <summary>
    /// Seconds between opening the page of a free offer and showing the reward, so that the browser can open first.
    /// </summary>
    public const float SUB_DELAY = 0.5f;

    /// <summary>
    /// Holds the purchase or advertisement that was started last. Assigning a new one disposes the
    /// previous one, so a new click replaces what is under way. Purchases in the store are kept
    /// elsewhere; see Start.
    /// </summary>
    readonly SerialDisposable _runningPurchase = new();
    /// <summary>
    /// Separate from the purchases, so that starting one doesn't cancel a reward that is about to
    /// open.
    /// </summary>
    readonly SerialDisposable _freeReward = new();

    /// <summary>
    /// The order matters, since the first match wins. A square or image layout gets the complex
    /// card whatever the loot is. Currency is tested last, so an offer with both shards and
    /// currency becomes a shard card. An offer without a Visual fails the first pattern and is
    /// judged by its loot.
    /// </summary>
    public IShopOfferBasePresentationModel? CreateOffer(ShopOfferModel offer, OfferContext context) =>
        offer switch
        {
            { Visual.Layout: OfferLayout.SQUARE or OfferLayout.IMAGE } => CreateComplexOffer(offer, context),
            _ when offer.Loot.IsHaveProfileCustomization() => CreateProfileCustomizationOffer(offer, context),
            _ when offer.Loot.IsHaveCustomization() => CreateCustomizationOffer(offer, context),
            _ when offer.Loot.IsHaveHeroShard() => CreateUnlockOffer(offer, context),
            _ when offer.Loot.IsHaveHeroIdForUpgrade() => CreateUpgradeOffer(offer, context),
            _ when offer.Loot.IsHaveCurrency() => CreateResourceOffer(offer, context),
            _ => null,
        };

    public IShopOfferBasePresentationModel CreateResourceOffer(ShopOfferModel offer, OfferContext context)
    {
        // Only needed without a picture. Both counts are hidden, because the offer's model has the
        // amount in a property of its own.
        var card = string.IsNullOrEmpty(offer.Visual?.Image)
            ? CreateCard(offer.Loot, hideCount: true, hideCountInner: true)
            : null;
        var model = new ShopOfferResourcePresentationModel(offer, context, buttons, mediator, pendingAnimation, card);
        var currencyAnimation = model.CurrencyAnimationHandle;
        // After a purchase in the store, the animation has to be scheduled here, and it is
        // scheduled before OnComplete is called. For other purchases the handle goes to
        // EnqueueResourceOffer.
        var purchase = offer.HasInApp
            ? BuyInStore(offer, context).Do(_ => currencyAnimation.ScheduleLoot(offer.Loot))
            : purchases.EnqueueResourceOffer(offer, context.Shop, currencyAnimation);
        // Skips ConnectPurchase, because this card always starts as not bought and isn't marked as
        // bought when the player's state changes.
        return StartOnClick(model, purchase);
    }

    public IShopOfferBasePresentationModel CreateComplexOffer(ShopOfferModel offer, OfferContext context)
    {
        var (loot, isBought) = GetPlayerOffer(offer, context.Shop);
        // Rewards without a card are dropped here, so they don't count towards the size of the
        // offer either.
        var rewards = rewardData
            .Create(loot)
            .Where(RewardModelFactory.HasCard)
            .OrderByDescending(reward => reward.Type)
            .ToList();
        // The long offer is tested first, so it stays a single row however many rewards it has.
        // Otherwise more than four rewards need rows.
        var cardPlace =
            ShopComplexOfferPresentationModel.IsLong(offer) ? CardContainerPlace.LongOffer
            : rewards.Count > ShopComplexOfferPresentationModel.ItemsInRow ? CardContainerPlace.BigOffer
            : CardContainerPlace.Default;

        var cells = rewards.Select(reward => CreateBundleCell(reward, containers.GetCardSettings(cardPlace)));
        // Each row becomes one scroll container. Six rewards give a row of four and a row of two.
        if (cardPlace == CardContainerPlace.BigOffer)
            cells = cells
                .Chunk(ShopComplexOfferPresentationModel.ItemsInRow)
                .Select(row => new PoolableScrollContainerModel(
                    row,
                    sizes,
                    containers.GetSettings(ScrollContainerPlace.BigOffer)
                ));

        var preview =
            offer.PreviewLoot == null ? null : CreateCard(offer.PreviewLoot, hideCount: false, hideCountInner: false);
        // The number of rewards is passed separately, because the collection may hold rows. Six
        // rewards are two entries in it, but GetSize needs the six to arrive at four columns: 32 +
        // 296 + 4 * 144 = 904.
        var model = new ShopComplexOfferPresentationModel(
            offer,
            context,
            buttons,
            isBought,
            new(cells),
            rewards.Count,
            preview
        );
        return ConnectPurchase(model, offer, context, purchases.EnqueueComplexOffer(offer, context.Shop));
    }

    public IShopOfferBasePresentationModel CreateProfileCustomizationOffer(ShopOfferModel offer, OfferContext context)
    {
        var (loot, isBought) = GetPlayerOffer(offer, context.Shop);
        // The card shows one item, so just the first is read, from the loot that was assigned to
        // the player.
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
        var model = new ShopOfferProfileCustomizationPresentationModel(offer, context, buttons, isBought, element);
        return ConnectPurchase(model, offer, context, purchases.EnqueueProfileCustomizationOffer(offer, context.Shop));
    }

    public IShopOfferBasePresentationModel CreateCustomizationOffer(ShopOfferModel offer, OfferContext context)
    {
        var (loot, isBought) = GetPlayerOffer(offer, context.Shop);
        var (type, id) = loot.FirstItem();
        // Needed by both branches below. It is only subscribed to when the card is clicked.
        var purchase = purchases.EnqueueCustomizationOffer(offer, context.Shop, type);
        if (type == CustomizationType.PickupSkin)
        {
            var pickup = mediator.Dispatch(new CustomizationQuery.GetPickupById(id));
            var toyCard = CreateCard(offer.Loot, hideCount: true, hideCountInner: false);
            return ConnectPurchase(
                new ShopOfferPickUpPresentationModel(offer, context, buttons, isBought, pickup, toyCard),
                offer,
                context,
                purchase
            );
        }
        // Any type other than an emoji is looked up as a taunt here. Toy skins have returned
        // above, and CreateOffer sends profile items to another method. A new type needs its own
        // branch.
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
        return ConnectPurchase(
            new ShopOfferCustomizationPresentationModel(offer, context, buttons, isBought, card, rarity),
            offer,
            context,
            purchase
        );
    }

    public IShopOfferBasePresentationModel CreateUnlockOffer(ShopOfferModel offer, OfferContext context)
    {
        var (loot, isBought) = GetPlayerOffer(offer, context.Shop);
        // The shards come from the player's own loot, which may differ from the offer's.
        var model = new ShopOfferUnlockPresentationModel(offer, context, buttons, isBought, loot.Shards[0], mediator);
        return ConnectPurchase(model, offer, context, purchases.EnqueueHeroUnlockOffer(offer, context.Shop));
    }

    public IShopOfferBasePresentationModel CreateUpgradeOffer(ShopOfferModel offer, OfferContext context)
    {
        var (loot, isBought) = GetPlayerOffer(offer, context.Shop);
        // Looked up directly by id, so the hero has to be in the collection.
        var hero = heroes.CollectionMap[loot.HeroesToUpgrade[0].HeroId];
        var rarity = rarities.GetRaritySettings(hero.StaticHeroModel.Rarity);
        var model = new ShopOfferHeroPresentationModel(
            hero,
            state,
            mediator,
            rarity,
            buttons,
            offer,
            context,
            isBought
        );
        return ConnectPurchase(model, offer, context, purchases.EnqueueHeroUpgradeOffer(offer, context.Shop));
    }

    public IShopOfferAdsPresentationModel CreateAdsOffer(
        ShopOfferModel offer,
        ShopType shopType,
        IShopNotificatorUnit notificator,
        ICollection<IDisposable> disposable
    )
    {
        // The context has no timer and no OnComplete. Clicks go to WatchAd instead of Start, so
        // there is no price to confirm.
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
        var model = new ShopOfferSubscriptionPresentationModel(offer, mediator, state, freeOfferBadges, toasts);
        disposable.Add(
            model.OnBuy.Subscribe(_ =>
            {
                // Runs at once, while the reward window follows after the delay.
                onBuy?.Invoke();
                // Kept by the factory and not in the caller's collection, so the reward still
                // opens if the card is gone by then. A second click within the delay restarts it.
                _freeReward.Disposable = Streams.After(SUB_DELAY).Subscribe(_ => navigator.OpenReward());
            })
        );
        return model;
    }

    /// <summary>
    /// Cancels the running purchase or advertisement and a reward that is still waiting. Purchases
    /// in the store belong to the collections of their context and go on.
    /// </summary>
    public void Dispose()
    {
        _runningPurchase.Dispose();
        _freeReward.Dispose();
    }

    /// <summary>
    /// The loot of an offer, and whether it is bought. For an offer that can be bought only once, the player's state
    /// decides, since it holds what the server assigned to this player.
    /// </summary>
    (pexaDTO.Loot Loot, bool IsBought) GetPlayerOffer(ShopOfferModel offer, ShopType shop) =>
        state.State.Shop.GetOneTimeOfferById(shop, offer.Id) is { } playerOffer
            ? (playerOffer.Offer.Loot.ToDto(), playerOffer.Bought)
            : (offer.Loot, false);

    /// <summary>
    /// Shows only the first reward, and throws if the loot yields none.
    /// </summary>
    IRewardPresentationModel CreateCard(pexaDTO.Loot loot, bool hideCount, bool hideCountInner) =>
        rewardModels.Create(rewardData.Create(loot).First(), RewardPreset.Default, hideCount, hideCountInner);

    IPoolablePresentationModel CreateBundleCell(RewardData reward, ResizableCardSettings settings)
    {
        // The outer count is always hidden. Only currency keeps the inner one, so that its amount
        // can be seen in the bundle.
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
            // A hero's reward is shown with a hero card in place of the default one. It is set to
            // unlocked first, if it is a card that supports this.
            model.OverrideRewardModel(card);
        }
        return new CardContainerModel(model, settings, sizes);
    }

    /// <summary>
    /// Connects a card that can become bought. The confirmation is used only if the offer isn't
    /// sold in the store.
    /// </summary>
    IShopOfferBasePresentationModel ConnectPurchase(
        IShopOfferBasePresentationModel model,
        ShopOfferModel offer,
        OfferContext context,
        IObservable<ShopOfferModel> confirmation
    )
    {
        // The player may get the item elsewhere while the offer is shown. The server would refuse to sell it then, so
        // it is shown as bought.
        var loot = GetPlayerOffer(offer, context.Shop).Loot;
        // This also reacts to a purchase made with this card, once the player's state contains the
        // item. SetBought then makes OnClick ignore further clicks.
        context.Disposable.Add(
            state.Observe(loot.IsOwnedBy).Where(isOwned => isOwned).Subscribe(_ => model.SetBought())
        );
        return StartOnClick(model, offer.HasInApp ? BuyInStore(offer, context) : confirmation);
    }

    IShopOfferBasePresentationModel StartOnClick(
        IShopOfferBasePresentationModel model,
        IObservable<ShopOfferModel> purchase
    )
    {
        var context = model.Offer.Context;
        // Each click subscribes to the same observable again, so it has to start a new attempt on
        // each subscription.
        context.Disposable.Add(model.OnClick.Subscribe(_ => Start(purchase, model.Offer.Model, context)));
        return model;
    }

    // Buys for real money. The store shows a confirmation of its own.
    IObservable<ShopOfferModel> BuyInStore(ShopOfferModel offer, OfferContext context) =>
        navigator.OnShopBuyButtonClick(offer, context.Shop).Select(_ => offer);

    void Start(IObservable<ShopOfferModel> purchase, ShopOfferModel offer, OfferContext context)
    {
        // A failure is only logged. The card isn't marked as bought, so the player can try again.
        var running = purchase.Subscribe(
            bought => context.OnComplete?.Invoke(bought),
            error => Log.Info($"Offer {offer.Id} was not bought: {error.Message}")
        );
        // A purchase in the store must not be disposed by the next click, so it stays out of the
        // shared slot. It goes to Purchases if the context has such a collection and can then
        // outlive the card; otherwise it ends with the card's subscriptions.
        if (offer.HasInApp)
            (context.Purchases ?? context.Disposable).Add(running);
        else
            _runningPurchase.Disposable = running;
    }

    void WatchAd(IShopOfferAdsPresentationModel model, ShopOfferModel offer)
    {
        Log.Info("Click and try show offer ");
        // Read at the click and not when the card was created, so it reflects the player's current
        // state.
        var adPlace = GetPlayerOffer(offer, model.ShopType).Loot.AdObject;
        // A video that wasn't watched to the end of the check yields false and stops here, without
        // a confirmation or a reward. The reward is shown only after the command has answered.
        _runningPurchase.Disposable = advertisement
            .TryShowVideo(adPlace)
            .Where(wasWatched => wasWatched)
            .SelectMany(_ => Confirm())
            .Subscribe(_ => ShowReward());

        IObservable<Unit> Confirm()
        {
            Log.Info("[Advertisement] Giving reward");
            // Generated only after the video was watched. The same loot is then sent with the
            // confirmation.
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
            // Opened before the card's button is updated, and only once the confirmation has put
            // the loot in the queue.
            navigator.OpenReward();
            model.OnAdSuccessfulShown();
        }
    }
}

static class OfferLoot
{
    /// <summary>
    /// Needs at least one group with at least one id. If the first group has the ids 7 and 8, the
    /// result is its type and 7; further groups are ignored.
    /// </summary>
    public static (CustomizationType Type, int Id) FirstItem(this pexaDTO.Loot loot) =>
        ((CustomizationType)loot.Customizations[0].Type, loot.Customizations[0].Ids[0]);
}
