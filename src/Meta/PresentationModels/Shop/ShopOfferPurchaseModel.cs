using Pexa.Meta.Models.Shop;
using Pexa.Meta.Platform.Payments;
using static Pexa.Meta.PresentationModels.CurrencyConstants;
using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Buys offers from the wallet. Each subscription queues the dialog that fits the offer, and hears of the offer once
/// it is bought; of a dialog that is closed, or a purchase that fails, it hears nothing.
/// </summary>
public interface IShopOfferPurchaseModel
{
    IObservable<ShopOfferModel> EnqueueResourceOffer(
        ShopOfferModel offer,
        pexaDTO.ShopType shopType,
        PendingCurrencyAnimationHandle pendingHandle
    );
    IObservable<ShopOfferModel> EnqueueHeroUnlockOffer(ShopOfferModel offer, pexaDTO.ShopType shopType);
    IObservable<ShopOfferModel> EnqueueHeroUpgradeOffer(ShopOfferModel offer, pexaDTO.ShopType shopType);
    IObservable<ShopOfferModel> EnqueueProfileCustomizationOffer(ShopOfferModel offer, pexaDTO.ShopType shopType);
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
    IHeroRendererParamsFactory heroLooks,
    ICharacterRenderer renderer,
    IMetaNavigator navigator,
    ILocalizationProvider localization,
    IWheelCustomizationCardFactory wheelCards,
    PickupMetaConfig pickups
) : IShopOfferPurchaseModel, IDisposable
{
    public const string CONFIRM_ALIAS = "purchase";
    public const string BUY_ALIAS = "buy_pack";
    public const string PURCHASE_CONFIRM = "purchase_confirm";

    readonly SerialDisposable _purchase = new();

    public IObservable<ShopOfferModel> EnqueueResourceOffer(
        ShopOfferModel offer,
        pexaDTO.ShopType shopType,
        PendingCurrencyAnimationHandle pendingHandle
    )
    {
        var gain = offer.Loot.Currencies[0];
        return Ask(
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
        Ask(new(offer, PurchaseSource.Shop, shopType), button => ShowHero(offer, button));

    public IObservable<ShopOfferModel> EnqueueProfileCustomizationOffer(
        ShopOfferModel offer,
        pexaDTO.ShopType shopType
    ) => Ask(new(offer, PurchaseSource.Shop, shopType), button => ShowProfileItem(offer, button));

    public IObservable<ShopOfferModel> EnqueueCustomizationOffer(
        ShopOfferModel offer,
        pexaDTO.ShopType shopType,
        CustomizationType type
    ) =>
        Ask(
            new(offer, PurchaseSource.Shop, shopType),
            button =>
                type switch
                {
                    CustomizationType.Emoji => ShowEmoji(offer.Loot.FirstItem().Id, button),
                    CustomizationType.Taunt => ShowTaunt(offer.Loot.FirstItem().Id, button),
                    _ => ShowToy(offer.Loot.FirstItem().Id, button),
                }
        );

    public IObservable<ShopOfferModel> EnqueueComplexOffer(ShopOfferModel offer, pexaDTO.ShopType shopType) =>
        Ask(new(offer, PurchaseSource.PopUp, shopType), button => ShowBundle(offer, button));

    public IObservable<ShopOfferModel> EnqueueHeroUpgradeOffer(ShopOfferModel offer, pexaDTO.ShopType shopType) =>
        Observable.Create<ShopOfferModel>(buyer =>
        {
            var hero = mediator.Dispatch(new HeroQuery.GetHeroUnitById(offer.Loot.HeroesToUpgrade[0].HeroId));
            var stylePoints = mediator
                .Dispatch(new HeroQuery.GetHeroLevelUpReward(hero))
                .GetPoints(RoadmapType.RM_STYLE);
            var shown = offer.Loot.Clone();
            shown.Points.Add(new pexaDTO.RoadmapPoints { Type = (int)RoadmapType.RM_STYLE, Amount = stylePoints });

            var buy = Buying(new(offer, PurchaseSource.Shop, shopType), buyer, afterBuy: null);
            var rarity = rarities.GetRaritySettings(hero.StaticHeroModel.Rarity);
            var dialog = new UpgradeDialogData(hero, shown, PriceOf(offer), mediator, buy, navigator, state, rarity);
            dialog.AddCurrency(GOLD, RUBY);
            dialogs.Enqueue(dialog);
            return Disposable.Empty;
        });

    public void Dispose() => _purchase.Dispose();

    static pexaDTO.Currency[] PriceOf(ShopOfferModel offer) => offer.Price == null ? [] : [offer.Price];

    IObservable<ShopOfferModel> Ask(
        ShopCommand.BuyOffer command,
        Func<ButtonWithPriceModel, BaseDialogData> createDialog,
        Action? afterBuy = null
    ) =>
        Observable.Create<ShopOfferModel>(buyer =>
        {
            var offer = command.OfferModel;
            var button = new ButtonWithPriceModel(
                PriceOf(offer),
                UiKeyCommand.Continue,
                mediator,
                state,
                navigator,
                LabelModel.Alias(CONFIRM_ALIAS)
            );
            var dialog = createDialog(button);
            if (dialog is not PurchaseConfirmComplexOfferPopupData)
                AddCurrency(dialog, offer.Price);

            var buy = Buying(
                command,
                buyer,
                () =>
                {
                    afterBuy?.Invoke();
                    Withdraw(dialog);
                }
            );
            Show(dialog);
            return button.OnClick.Subscribe(_ => buy());
        });

    /// <summary>What a press on the price does. While the server has not answered, another press does nothing.</summary>
    Action Buying(ShopCommand.BuyOffer command, IObserver<ShopOfferModel> buyer, Action? afterBuy)
    {
        var isUnderWay = false;
        return () =>
        {
            if (isUnderWay)
                return;
            isUnderWay = true;
            _purchase.Disposable = mediator
                .Dispatch(command)
                .Finally(() => isUnderWay = false)
                .Subscribe(_ => Finish(), Fail);
        };

        void Finish()
        {
            afterBuy?.Invoke();
            buyer.OnNext(command.OfferModel);
            buyer.OnCompleted();
        }

        // The command has told the player; the dialog stays.
        void Fail(Exception error) => Log.Warning($"Offer {command.OfferModel.Id} was not bought: {error.Message}");
    }

    void Show(BaseDialogData dialog)
    {
        if (dialog is FullScreenPopupData popup)
            dialogs.Enqueue(popup);
        else
            dialogs.Enqueue((DialogData)dialog);
    }

    void Withdraw(BaseDialogData dialog)
    {
        if (dialog is FullScreenPopupData popup)
            dialogs.Dequeue(popup);
        else
            dialogs.Dequeue((DialogData)dialog);
    }

    void AddCurrency(BaseDialogData dialog, pexaDTO.Currency? price)
    {
        dialog.AddCurrency(GOLD, RUBY);
        if (price?.Type is EVENT1 or EVENT2)
            dialog.AddCurrency(price.Type);
        if (mediator.Dispatch(new PrestigeQuery.IsPrestigeFeatureUnlocked()))
            dialog.AddCurrency(TOKENS_SHARD);
    }

    PurchaseConfirmHeroUnlockData ShowHero(ShopOfferModel offer, ButtonWithPriceModel button)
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
        var owned = mediator.Dispatch(new HeroQuery.GetHeroShards(shards.HeroId));
        var needed = mediator.Dispatch(new HeroQuery.GetHeroShardsToUnlock(shards.HeroId));
        renderer.SetAndLoadCharacter(heroLooks.Create(shards.HeroId), 0);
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

    PurchaseConfirmCustomizationData ShowProfileItem(ShopOfferModel offer, ButtonWithPriceModel button)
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

    PurchaseConfirmCustomizationData ShowEmoji(int id, ButtonWithPriceModel button)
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

    PurchaseConfirmCustomizationFullscreenData ShowTaunt(int id, ButtonWithPriceModel button)
    {
        var taunt = mediator.Dispatch(new CustomizationQuery.GetTauntById(id));
        return new(button, LabelModel.Alias(taunt.Alias), taunt.Rarity, RenderCustomization.DisplayAnimation(0, id));
    }

    PurchaseConfirmCustomizationFullscreenData ShowToy(int id, ButtonWithPriceModel button)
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

    PurchaseConfirmComplexOfferPopupData ShowBundle(ShopOfferModel offer, ButtonWithPriceModel button)
    {
        var name = offer.Title()?.Resolve(localization) ?? "";
        return new(LabelModel.Alias(BUY_ALIAS, name), LabelModel.Alias(PURCHASE_CONFIRM, name), button)
        {
            ImagePath = offer.Visual?.Image,
        };
    }
}
