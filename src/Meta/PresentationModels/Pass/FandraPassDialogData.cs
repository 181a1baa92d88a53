using Pexa.Meta.Models.FandraPass;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Payments;
using Pexa.Meta.Platform.Payments;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The dialog that sells the season pass and the plus pass, and shows the most valuable rewards of the season.
/// </summary>
public sealed class FandraPassDialogData(
    IRewardDataFactory rewardData,
    IRewardCardModelFactory cards,
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    IItemSizeProvider itemSizes,
    PoolableContainerConfig containers,
    IInAppStore store
) : FullScreenPopupData
{
    /// <summary>The number of reward cards in a row.</summary>
    public const int COUNT = 5;
    public const string PAID_REWARD_LABEL = "pass_popup_rewards";
    public const string PAID_PLUS_REWARD_LABEL = "pass_popup_plus_rewards";
    public const string FEW_LEVELS_LABEL = "pass_popup_plus_few_levels";
    public const string SEASON_HEADER = "pass_popup_open_season_awards";
    public const string WITH_PLUS = "WithPlus";
    public const string WITHOUT_PLUS = "WithoutPlus";

    readonly int _season = state.State.FandraPassSeason.Id;

    public override FullScreenDialogType DialogType => FullScreenDialogType.PurchaseFandraPass;
    public FandraPassVisualModel Visual { get; } = mediator.Dispatch(new FandraPassQuery.GetFandraPassVisualInfo());
    public int HeroId => Visual.HeroId;
    public TimerLabelModel TimeRemaining => new(mediator.Dispatch(new FandraPassQuery.GetFandraPassExpirationTime()));
    public IObservable<LabelModel> PaidReward =>
        Observable.Return(LabelModel.Alias(PAID_REWARD_LABEL, $"{Visual.Value}"));
    public IObservable<LabelModel> SeasonHeader =>
        Observable.Return(LabelModel.Alias(SEASON_HEADER, $"{Visual.SeasonNumber}"));
    public IObservable<ButtonWithInAppPriceModel> ButtonPrice => Offer(plus: false, UiKeyCommand.OptionalButton6);
    public IObservable<ButtonWithInAppPriceModel> ButtonPricePlus => Offer(plus: true, UiKeyCommand.OptionalButton5);

    /// <summary>The discount is named only to who gets all the extra levels; for others there is none.</summary>
    public IObservable<LabelModel> PaidPlusReward =>
        Observable.Return(
            PlusLevels < Visual.NumberOfExtraLevels
                ? LabelModel.Alias(FEW_LEVELS_LABEL, $"{PlusLevels}")
                : LabelModel.Alias(PAID_PLUS_REWARD_LABEL, $"{PlusLevels}", Visual.Discount)
        );

    /// <summary>
    /// Whether the plus pass is offered. A player who has reached the last level is not offered it, since its extra
    /// levels would add nothing.
    /// </summary>
    public string State => PlusLevels > 0 ? WITH_PLUS : WITHOUT_PLUS;

    int PlusLevels
    {
        get
        {
            var maxLevel = mediator.Dispatch(new FandraPassQuery.GetFandraPassMaxLevel());
            return Math.Min(Visual.NumberOfExtraLevels, maxLevel - state.State.FandraPassSeason.Level);
        }
    }

    public IObservable<RecycleCollectionPresentationModel> Rewards
    {
        get
        {
            var cardSettings = containers.GetCardSettings(CardContainerPlace.FandraPassPurchase);
            var rowSettings = containers.GetSettings(ScrollContainerPlace.FandraPassPurchase);
            var rows = mediator
                .Dispatch(new FandraPassQuery.GetFandraPassValuableRewards())
                .Values.SelectMany(rewardData.Create)
                .Select(reward => new CardContainerModel(
                    cards.CreatePassPurchaseReward(reward),
                    cardSettings,
                    itemSizes
                ))
                .Chunk(COUNT)
                .Select(row => new PoolableScrollContainerModel(row, itemSizes, rowSettings));
            return Observable.Return(
                new RecycleCollectionPresentationModel([.. rows], keepPosition: false, itemSizes, contentCenter: true)
            );
        }
    }

    /// <summary>Also closes the dialog once the player has the pass, however it was bought, or its season is
    /// over.</summary>
    public override void Show()
    {
        base.Show();
        state
            .Observe(player => player.FandraPassSeason)
            .Where(season => season.Paid || season.Id != _season)
            .Subscribe(_ => Close())
            .AddTo(this);
    }

    IObservable<ButtonWithInAppPriceModel> Offer(bool plus, UiKeyCommand key) =>
        Observable.Create<ButtonWithInAppPriceModel>(observer =>
        {
            var price = mediator.Dispatch(new FandraPassQuery.GetFandraPassCost(plus));
            var button = new ButtonWithInAppPriceModel(
                key,
                price,
                oldPrice: null,
                activeState: true,
                PriceVisualState.CurrencyReal
            );
            observer.OnNext(button);

            // The purchase belongs to the popup, not to its view, since the view is closed while the store shows
            // something over it.
            var purchase = new SerialDisposable().AddTo(this);
            return button.OnClick.Subscribe(_ => purchase.Disposable = Buy(plus).Subscribe(_ => Close()));
        });

    IObservable<Unit> Buy(bool plus)
    {
        // While one pass waits for its payment, the other would be paid for nothing. So the store is asked for the
        // waiting one again, and tells the player that it waits.
        var product =
            FindProduct(!plus) is { OfferInApp: { } id } other && store.IsAwaitingPayment(id)
                ? other
                : FindProduct(plus);
        if (product == null)
            return Observable.Empty<Unit>();

        // The store has already told the player what went wrong, and they can try again from here.
        return store.Buy(product, PurchaseSource.FandraPass).Catch(Observable.Empty<Unit>());
    }

    CommonProduct? FindProduct(bool plus)
    {
        var id = plus
            ? mediator.Dispatch(new FandraPassQuery.GetFandraPassPlusOffer())
            : mediator.Dispatch(new FandraPassQuery.GetFandraPassOffer());
        return mediator.Dispatch(new ShopQuery.GeneratePromoOffer(id))?.Offer is { } offer
            ? new CommonProduct(offer.Id, offer.InApp)
            : null;
    }
}
