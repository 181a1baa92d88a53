using Pexa.Meta.Models.Advertising;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Shop;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.PresentationModels;

public interface IShopOfferAdsPresentationModel : IShopOfferBasePresentationModel
{
    LabelModel? Alias { get; }

    /// <summary>The bonus for several ads, as an icon and an amount.</summary>
    IObservable<ILabelModel?> ExtraRewardLabel { get; }

    /// <summary>The bonus, once it is earned.</summary>
    IObservable<IPoolablePresentationModel?> ExtraRewardCard { get; }
    bool HasExtraReward { get; }

    /// <summary>How many of the ads for the bonus have been watched.</summary>
    IObservable<string> OnUpdateLimit { get; }
    IObservable<BadgeNotificationModel> Badge { get; }
    void OnAdSuccessfulShown();
}

/// <summary>A present for watching an ad, a few times a day. It counts as bought when the day's are taken.</summary>
public sealed class ShopOfferAdsPresentationModel(
    ShopOfferModel offer,
    OfferPlace place,
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    RewardSpriteSymbolsConfig symbols,
    IRewardCardModelFactory cards,
    IRewardDataFactory rewards,
    IShopAdsNotificator notificator
) : BaseOfferBasePresentationModel(offer, place, isBought: false), IShopOfferAdsPresentationModel
{
    public const AdPlace AdPlacement = AdPlace.AdShopBonusReward;

    public override PoolableComponentType Type => PoolableComponentType.ShopAdsOffer;
    public override IButtonModel BuyButton { get; } = new ButtonModel(buttonState: nameof(PriceVisualState.Free));
    public override IObservable<bool> IsBought => field ??= Observable.Defer(FollowLimit).Replay(1).RefCount();
    public override IObservable<ShopOfferFrameState> FrameState =>
        IsBought.Select(isBought => isBought ? ShopOfferFrameState.Purchased : ShopOfferFrameState.Free);
    public LabelModel? Alias => OfferModel.Title();
    public bool HasExtraReward => Placement.ExtraRewardInfo != null;
    public IObservable<ILabelModel?> ExtraRewardLabel =>
        DailyCounter.Select(_ => LabelOf(BonusOf(OfferModel.Loot.AdObject)));
    public IObservable<IPoolablePresentationModel?> ExtraRewardCard =>
        Bought.Select(isBought => isBought ? CreateEarnedCard() : null);
    public IObservable<string> OnUpdateLimit => Observable.Defer(FollowCount);
    public IObservable<BadgeNotificationModel> Badge => notificator.GetItemModel(OfferModel.Id);

    AdPlacementInfo Placement => mediator.Dispatch(new AdvertisementQuery.GetAdPlacementInfo(AdPlacement));
    IObservable<int> DailyCounter => state.Observe(WatchedToday);

    public void OnAdSuccessfulShown() => ShowBought(Bought.Value);

    static int WatchedToday(Player player) => player.PlayerAds.GetAdDailyCounterByPlace(AdPlacement.DtoToMetaState());

    IObservable<bool> FollowLimit()
    {
        var info = Placement;
        return DailyCounter
            .Select(watched => watched == info.DailyLimit || watched == info.ExtraRewardInfo?.AdsNeeded)
            .Do(ShowBought);
    }

    void ShowBought(bool isBought)
    {
        Bought.Value = isBought;
        BuyButton.SwitchState(isBought ? nameof(PriceVisualState.Purchased) : nameof(PriceVisualState.Free));
    }

    IObservable<string> FollowCount()
    {
        var info = Placement;
        if (info.DailyLimit is not { } limit)
        {
            Log.Error("There is no ad limit");
            return Observable.Return("");
        }
        var needed = info.ExtraRewardInfo?.AdsNeeded ?? limit;
        return DailyCounter
            .Select(watched =>
                watched == limit ? limit : state.State.PlayerAds.GetAdCounterByPlace(AdPlacement.DtoToMetaState())
            )
            .Select(count => FormattableString.Invariant($"{count} / {needed}"));
    }

    RewardData? BonusOf(AdPlace adPlace) =>
        mediator.Dispatch(new AdvertisementQuery.GetAdPlacementInfo(adPlace)).ExtraRewardInfo?.Reward is { } bonus
            ? rewards.Create(bonus).FirstOrDefault()
            : null;

    LabelModel? LabelOf(RewardData? bonus) =>
        bonus == null
            ? null
            : LabelModel.Literal(
                FormattableString.Invariant($"<sprite={symbols.GetIconSymbolName(bonus)}> {bonus.Amount()}")
            );

    IPoolablePresentationModel? CreateEarnedCard()
    {
        var isEarned = WatchedToday(state.State) >= Placement.ExtraRewardInfo?.AdsNeeded;
        return isEarned && BonusOf(AdPlacement) is { } bonus ? cards.CreateRewardWindowReward(bonus) : null;
    }
}

public interface IShopOfferAdsFactory
{
    IShopOfferAdsPresentationModel Create(ShopOfferModel offer, OfferPlace place, IShopAdsNotificator notificator);
}

public sealed class ShopOfferAdsFactory(
    IRewardDataFactory rewards,
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    RewardSpriteSymbolsConfig symbols,
    IRewardCardModelFactory cards
) : IShopOfferAdsFactory
{
    public IShopOfferAdsPresentationModel Create(
        ShopOfferModel offer,
        OfferPlace place,
        IShopAdsNotificator notificator
    ) => new ShopOfferAdsPresentationModel(offer, place, mediator, state, symbols, cards, rewards, notificator);
}
