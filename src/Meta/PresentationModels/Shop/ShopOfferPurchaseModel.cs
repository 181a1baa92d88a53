/*
 * Turns an offer into a confirmation dialog and, once its button is pressed, into a BuyOffer
 * command. The Enqueue methods differ in the dialog they create; all but the hero upgrade pass it
 * to ConfirmAndBuy, which adds the price button, queues the dialog and closes it after the
 * purchase. The upgrade dialog gets the buy action directly. Both ways use CreateBuyAction, which
 * blocks repeated presses, sends the command and informs the subscriber. The running purchase is
 * held in one slot that the dialogs share.
 */
using Engine.Entities;
using Pexa.Meta.Models.Shop;
using Pexa.Meta.Platform.Audio;
using Pexa.Meta.Platform.Payments;
using static Pexa.Meta.PresentationModels.CurrencyConstants;
using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Buys offers for the game's currencies. Each subscription opens the confirmation dialog that fits the offer, and
/// fires when the offer is bought. It never fires if the dialog is closed or the purchase fails.
/// </summary>
public interface IShopOfferPurchaseModel
{
    /// <summary>
    /// The loot must contain a currency. The dialog shows the first one, while the handle gets the
    /// whole loot after the purchase.
    /// </summary>
    IObservable<ShopOfferModel> EnqueueResourceOffer(
        ShopOfferModel offer,
        pexaDTO.ShopType shopType,
        PendingCurrencyAnimationHandle pendingHandle
    );
    /// <summary>
    /// The loot must contain hero shards; the dialog is about the hero of the first entry.
    /// </summary>
    IObservable<ShopOfferModel> EnqueueHeroUnlockOffer(ShopOfferModel offer, pexaDTO.ShopType shopType);
    /// <summary>
    /// The loot must contain a hero to upgrade; the first one is shown.
    /// </summary>
    IObservable<ShopOfferModel> EnqueueHeroUpgradeOffer(ShopOfferModel offer, pexaDTO.ShopType shopType);
    IObservable<ShopOfferModel> EnqueueProfileCustomizationOffer(ShopOfferModel offer, pexaDTO.ShopType shopType);
    /// <summary>
    /// The type only picks the dialog. Whatever is neither Emoji nor Taunt is looked up as a
    /// pickup, so the id of the first item must belong to one.
    /// </summary>
    IObservable<ShopOfferModel> EnqueueCustomizationOffer(
        ShopOfferModel offer,
        pexaDTO.ShopType shopType,
        CustomizationType type
    );
    IObservable<ShopOfferModel> EnqueueComplexOffer(ShopOfferModel offer, pexaDTO.ShopType shopType);
}

public sealed class ShopOfferPurchaseModel(
    IDialogDataQueue dialogs,
    IMediator mediator,
    RarityConfig rarities,
    IReadOnlyStateContainer<Player> state,
    IHeroRendererParamsFactory heroRenderers,
    ICharacterRenderer renderer,
    IMetaNavigator navigator,
    ILocalizationProvider localization,
    IWheelCustomizationCardFactory wheelCards,
    PickupMetaConfig pickups,
    IMetaAudioPlayer audio
) : IShopOfferPurchaseModel, IDisposable
{
    public const string CONFIRM_ALIAS = "purchase";
    public const string BUY_ALIAS = "buy_pack";
    public const string PURCHASE_CONFIRM = "purchase_confirm";

    /// <summary>
    /// Holds the subscription of the latest purchase. Assigning a new one disposes the one before,
    /// whose subscriber then hears nothing more of it. After Dispose, a newly assigned subscription
    /// is disposed at once.
    /// </summary>
    readonly SerialDisposable _purchase = new();

    public IObservable<ShopOfferModel> EnqueueResourceOffer(
        ShopOfferModel offer,
        pexaDTO.ShopType shopType,
        PendingCurrencyAnimationHandle pendingHandle
    )
    {
        // Read during the call itself, so an offer without currencies throws here and not on
        // subscription.
        var gain = offer.Loot.Currencies[0];
        return ConfirmAndBuy(
            new(offer, PurchaseSource.Shop, shopType),
            button => new PurchaseConfirmResourceData(
                button,
                new(gain.Type, gain.Amount, mediator, "+"),
                offer.Title(),
                offer.Visual?.Image
            ),
            afterBuy: () => pendingHandle.ScheduleLoot(offer.Loot)
        );
    }

    public IObservable<ShopOfferModel> EnqueueHeroUnlockOffer(ShopOfferModel offer, pexaDTO.ShopType shopType) =>
        ConfirmAndBuy(new(offer, PurchaseSource.Shop, shopType), button => CreateHeroDialog(offer, button));

    public IObservable<ShopOfferModel> EnqueueProfileCustomizationOffer(
        ShopOfferModel offer,
        pexaDTO.ShopType shopType
    ) => ConfirmAndBuy(new(offer, PurchaseSource.Shop, shopType), button => CreateProfileItemDialog(offer, button));

    public IObservable<ShopOfferModel> EnqueueCustomizationOffer(
        ShopOfferModel offer,
        pexaDTO.ShopType shopType,
        CustomizationType type
    ) =>
        ConfirmAndBuy(
            new(offer, PurchaseSource.Shop, shopType),
            button =>
                type switch
                {
                    CustomizationType.Emoji => CreateEmojiDialog(offer.Loot.FirstItem().Id, button),
                    CustomizationType.Taunt => CreateTauntDialog(offer.Loot.FirstItem().Id, button),
                    _ => CreateToyDialog(offer.Loot.FirstItem().Id, button),
                }
        );

    /// <summary>
    /// Sends PopUp as the source of the purchase and gives the button no key command, unlike the
    /// other dialogs with a price button.
    /// </summary>
    public IObservable<ShopOfferModel> EnqueueComplexOffer(ShopOfferModel offer, pexaDTO.ShopType shopType) =>
        ConfirmAndBuy(
            new(offer, PurchaseSource.PopUp, shopType),
            button => CreateBundleDialog(offer, button),
            key: UiKeyCommand.Empty
        );

    public IObservable<ShopOfferModel> EnqueueHeroUpgradeOffer(ShopOfferModel offer, pexaDTO.ShopType shopType) =>
        Observable.Create<ShopOfferModel>(observer =>
        {
            // Runs on subscription, so hero and reward are those of the moment when the dialog
            // opens.
            var hero = mediator.Dispatch(new HeroQuery.GetHeroUnitById(offer.Loot.HeroesToUpgrade[0].HeroId));
            var stylePoints = mediator
                .Dispatch(new HeroQuery.GetHeroLevelUpReward(hero))
                .GetPoints(RoadmapType.RM_STYLE);
            // The style points of the level-up are only added for display. Added to the offer's
            // own loot, they would change the offer and pile up with each opening.
            var shown = offer.Loot.Clone();
            shown.Points.Add(new pexaDTO.RoadmapPoints { Type = (int)RoadmapType.RM_STYLE, Amount = stylePoints });

            var buy = CreateBuyAction(new(offer, PurchaseSource.Shop, shopType), observer, afterBuy: null);
            var rarity = rarities.GetRaritySettings(hero.StaticHeroModel.Rarity);
            var dialog = new UpgradeDialogData(hero, shown, PriceOf(offer), mediator, buy, navigator, state, rarity);
            dialog.AddCurrency(GOLD, RUBY);
            dialogs.Enqueue(dialog);
            // There is no click subscription to end here, because the dialog calls the buy action
            // itself.
            return Disposable.Empty;
        });

    public void Dispose() => _purchase.Dispose();

    /// <summary>
    /// An offer without a price gives an empty array, so the button gets no currency to charge.
    /// </summary>
    static pexaDTO.Currency[] PriceOf(ShopOfferModel offer) => offer.Price == null ? [] : [offer.Price];

    /// <summary>
    /// Nothing happens until someone subscribes, and each subscription creates its own button and
    /// dialog. The command is fixed beforehand; createDialog receives the button because the
    /// dialogs take it in their constructors.
    /// </summary>
    IObservable<ShopOfferModel> ConfirmAndBuy(
        ShopCommand.BuyOffer command,
        Func<ButtonWithPriceModel, BaseDialogData> createDialog,
        Action? afterBuy = null,
        UiKeyCommand key = UiKeyCommand.Continue
    ) =>
        Observable.Create<ShopOfferModel>(observer =>
        {
            var offer = command.OfferModel;
            var button = new ButtonWithPriceModel(
                PriceOf(offer),
                key,
                mediator,
                state,
                navigator,
                LabelModel.Alias(CONFIRM_ALIAS)
            );
            var dialog = createDialog(button);
            // The bundle dialog is the one kind that shows no currencies.
            if (dialog is not PurchaseConfirmComplexOfferPopupData)
                AddCurrency(dialog, offer.Price);

            var buy = CreateBuyAction(
                command,
                observer,
                () =>
                {
                    // Runs before the dialog leaves the queue, so the loot of a resource offer is
                    // already scheduled when the dialog closes.
                    afterBuy?.Invoke();
                    DequeueDialog(dialog);
                }
            );
            EnqueueDialog(dialog);
            // Ends when the subscriber leaves or the purchase completes. A failed purchase doesn't
            // end it, so the player can press again.
            return button.OnClick.Subscribe(_ => buy());
        });

    /// <summary>
    /// Creates the action of the price button, which makes the purchase. Further presses are ignored until the server
    /// has answered.
    /// </summary>
    Action CreateBuyAction(ShopCommand.BuyOffer command, IObserver<ShopOfferModel> observer, Action? afterBuy)
    {
        // Belongs to this one action, so a waiting dialog doesn't block the button of another.
        var isWaiting = false;
        return () =>
        {
            if (isWaiting)
                return;
            // Must be set before the dispatch. If the command ended at once, Finally would reset
            // the flag first, and setting it afterwards would block the button for good.
            isWaiting = true;
            _purchase.Disposable = mediator
                .Dispatch(command)
                .Finally(() => isWaiting = false)
                .Subscribe(_ => Finish(), Fail);
        };

        // The subscriber is told last, when afterBuy has already closed the dialog. Completing
        // then ends the subscription.
        void Finish()
        {
            audio.PlayOneShotSound(Hash128.Of("ui/buy"));
            afterBuy?.Invoke();
            observer.OnNext(command.OfferModel);
            observer.OnCompleted();
        }

        // The command has already shown the error to the player. The dialog stays open.
        void Fail(Exception error) => Log.Warning($"Offer {command.OfferModel.Id} was not bought: {error.Message}");
    }

    /// <summary>
    /// The queue takes the two kinds of dialog separately. A dialog that is neither makes the cast
    /// throw.
    /// </summary>
    void EnqueueDialog(BaseDialogData dialog)
    {
        if (dialog is FullScreenPopupData popup)
            dialogs.Enqueue(popup);
        else
            dialogs.Enqueue((DialogData)dialog);
    }

    /// <summary>
    /// Has to choose by the same test as EnqueueDialog, so that a dialog leaves the way it came.
    /// </summary>
    void DequeueDialog(BaseDialogData dialog)
    {
        if (dialog is FullScreenPopupData popup)
            dialogs.Dequeue(popup);
        else
            dialogs.Dequeue((DialogData)dialog);
    }

    /// <summary>
    /// Gold and rubies are shown for each price, an event currency only if the price is in it, and
    /// shards of tokens once prestige is unlocked. A price in EVENT1 with prestige unlocked thus
    /// gives GOLD, RUBY, EVENT1 and TOKENS_SHARD.
    /// </summary>
    void AddCurrency(BaseDialogData dialog, pexaDTO.Currency? price)
    {
        dialog.AddCurrency(GOLD, RUBY);
        if (price?.Type is EVENT1 or EVENT2)
            dialog.AddCurrency(price.Type);
        if (mediator.Dispatch(new PrestigeQuery.IsPrestigeFeatureUnlocked()))
            dialog.AddCurrency(TOKENS_SHARD);
    }

    PurchaseConfirmHeroUnlockData CreateHeroDialog(ShopOfferModel offer, ButtonWithPriceModel button)
    {
        var shards = offer.Loot.Shards[0];
        var hero = mediator.Dispatch(new HeroQuery.GetHeroUnitById(shards.HeroId));
        var rarity = hero.StaticHeroModel.Rarity;
        var card = new UpgradeWindowHeroCardPresentationModel(
            hero,
            state,
            mediator,
            rarities.GetRaritySettings(rarity),
            CardSizeType.Default
        );
        // Counted before the purchase. An offer of 10 shards for a hero with 35 out of 80 passes
        // 10, 35 and 80 to the label.
        var owned = mediator.Dispatch(new HeroQuery.GetHeroShards(shards.HeroId));
        var needed = mediator.Dispatch(new HeroQuery.GetHeroShardsToUnlock(shards.HeroId));
        // The card doesn't load the character, so the renderer is told separately which hero to
        // show.
        renderer.SetAndLoadCharacter(heroRenderers.Create(shards.HeroId), 0);
        return new(
            card,
            button,
            LabelModel.Alias(hero.StaticHeroModel.NameAlias),
            rarity,
            disableCurrencyPanel: offer.Price?.Type != GOLD
        )
        {
            ShardsLabel = LabelModel.Alias("shop_shards_note", $"{shards.Count}", $"{owned}", $"{needed}"),
        };
    }

    /// <summary>
    /// Shows the first item of the loot only. Its type and id together select the preview.
    /// </summary>
    PurchaseConfirmCustomizationData CreateProfileItemDialog(ShopOfferModel offer, ButtonWithPriceModel button)
    {
        var (type, id) = offer.Loot.FirstItem();
        var preview = mediator.Dispatch(new ProfileQuery.GetProfilePreviewSingle(type, id));
        var element = new ProfileCustomizationElementModel(
            preview,
            type,
            selection: null,
            decorationRequested: true,
            alias: null
        );
        return new(button, LabelModel.FromLabelWithPlaceholderModel(preview.Alias, localization), element);
    }

    PurchaseConfirmCustomizationData CreateEmojiDialog(int id, ButtonWithPriceModel button)
    {
        var emoji = mediator.Dispatch(new CustomizationQuery.GetEmojiById(id));
        var card = wheelCards.CreatePredefined(
            id,
            CustomizationWheelType.Emoji,
            EmojiCardAnimationType.Loop,
            CardSizeType.Default
        );
        return new(button, LabelModel.Alias(emoji.Alias), card);
    }

    PurchaseConfirmCustomizationFullscreenData CreateTauntDialog(int id, ButtonWithPriceModel button)
    {
        var taunt = mediator.Dispatch(new CustomizationQuery.GetTauntById(id));
        return new(button, LabelModel.Alias(taunt.Alias), taunt.Rarity, RenderCustomization.DisplayAnimation(0, id));
    }

    /// <summary>
    /// Scale, position and rotation come from the pickup settings for this type and id, and place
    /// the object in the preview.
    /// </summary>
    PurchaseConfirmCustomizationFullscreenData CreateToyDialog(int id, ButtonWithPriceModel button)
    {
        var toy = mediator.Dispatch(new CustomizationQuery.GetPickupById(id));
        var pose = pickups.GetPickupData(toy.PickupType, id);
        return new(
            button,
            LabelModel.Alias(toy.Alias),
            toy.Rarity,
            RenderCustomization.DisplayPickup(toy.PickupType, id, pose.Scale, pose.Position, pose.Rotation)
        );
    }

    /// <summary>
    /// An offer without a title gives both labels an empty name.
    /// </summary>
    PurchaseConfirmComplexOfferPopupData CreateBundleDialog(ShopOfferModel offer, ButtonWithPriceModel button)
    {
        var name = offer.Title()?.Resolve(localization) ?? "";
        return new(LabelModel.Alias(BUY_ALIAS, name), LabelModel.Alias(PURCHASE_CONFIRM, name), button)
        {
            ImagePath = offer.Visual?.Image,
        };
    }
}
