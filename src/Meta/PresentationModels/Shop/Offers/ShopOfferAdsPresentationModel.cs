/*
 * Models the card that gives a reward for watching an advertisement, and the factory that supplies
 * its services. The player's daily counter drives it: IsBought compares the counter with the
 * limits of the placement and, as a side effect, updates Bought and the button. That only happens
 * while IsBought or FrameState has a subscriber. ShopOfferModelFactory handles the click, shows
 * the video and calls OnAdSuccessfulShown after the reward.
 */
using Pexa.Meta.Models.Advertising;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Shop;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.PresentationModels;

public interface IShopOfferAdsPresentationModel : IShopOfferBasePresentationModel
{
    LabelModel? Alias { get; }

    /// <summary>The bonus for watching several advertisements, as an icon and an amount.</summary>
    IObservable<ILabelModel?> ExtraRewardLabel { get; }

    /// <summary>The card of the bonus; null until the player has earned it.</summary>
    IObservable<IPoolablePresentationModel?> ExtraRewardCard { get; }
    bool HasExtraReward { get; }

    /// <summary>How many advertisements have been watched, and how many the bonus needs.</summary>
    IObservable<string> OnUpdateLimit { get; }
    IObservable<BadgeNotificationModel> Badge { get; }
    void OnAdSuccessfulShown();
}

/// <summary>
/// A free reward for watching an advertisement, a limited number of times a day. It counts as bought when the daily
/// limit is reached.
/// </summary>
public sealed class ShopOfferAdsPresentationModel(
    ShopOfferModel offer,
    OfferContext context,
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    RewardSpriteSymbolsConfig symbols,
    IRewardCardModelFactory cards,
    IRewardDataFactory rewards,
    IShopAdsNotificator notificator
) : BaseOfferBasePresentationModel(offer, context, isBought: false), IShopOfferAdsPresentationModel
{
    public const AdPlace AdPlacement = AdPlace.AdShopBonusReward;

    public override PoolableComponentType Type => PoolableComponentType.ShopAdsOffer;
    public override IButtonModel BuyButton { get; } = new ButtonModel(buttonState: nameof(PriceVisualState.Free));
    /// <summary>
    /// Shared by its subscribers, so the side effect in ObserveLimit runs once for each change and
    /// not once for each subscriber. A late subscriber gets the latest value. Defer delays reading
    /// the limits until someone subscribes.
    /// </summary>
    public override IObservable<bool> IsBought => field ??= Observable.Defer(ObserveLimit).Replay(1).RefCount();
    public override IObservable<ShopOfferFrameState> FrameState =>
        IsBought.Select(isBought => isBought ? ShopOfferFrameState.Purchased : ShopOfferFrameState.Free);
    public LabelModel? Alias => OfferModel.Title();
    public bool HasExtraReward => Placement.ExtraRewardInfo != null;
    /// <summary>
    /// The counter only triggers the update; its value is ignored and the bonus is queried again.
    /// </summary>
    public IObservable<ILabelModel?> ExtraRewardLabel =>
        DailyCounter.Select(_ => LabelOf(BonusOf(OfferModel.Loot.AdObject)));
    /// <summary>
    /// Follows Bought, which is also true when no bonus was earned, so CreateEarnedCard checks the
    /// count itself.
    /// </summary>
    public IObservable<IPoolablePresentationModel?> ExtraRewardCard =>
        Bought.Select(isBought => isBought ? CreateEarnedCard() : null);
    public IObservable<string> OnUpdateLimit => Observable.Defer(ObserveCount);
    public IObservable<BadgeNotificationModel> Badge => notificator.GetItemModel(OfferModel.Id);

    AdPlacementInfo Placement => mediator.Dispatch(new AdvertisementQuery.GetAdPlacementInfo(AdPlacement));
    IObservable<int> DailyCounter => state.Observe(WatchedToday);

    /// <summary>
    /// Puts the button back into the state that matches Bought. It doesn't count the advertisement,
    /// since the counter comes from the player's state.
    /// </summary>
    public void OnAdSuccessfulShown() => ShowBought(Bought.Value);

    static int WatchedToday(Player player) => player.PlayerAds.GetAdDailyCounterByPlace(AdPlacement.DtoToMetaState());

    IObservable<bool> ObserveLimit()
    {
        var info = Placement;
        // Either limit may be missing. It is null then, and a count never equals null, so it can't
        // make the offer count as bought.
        return DailyCounter
            .Select(watched => watched == info.DailyLimit || watched == info.ExtraRewardInfo?.AdsNeeded)
            .Do(ShowBought);
    }

    void ShowBought(bool isBought)
    {
        Bought.Value = isBought;
        BuyButton.SwitchState(isBought ? nameof(PriceVisualState.Purchased) : nameof(PriceVisualState.Free));
    }

    IObservable<string> ObserveCount()
    {
        var info = Placement;
        // Without a daily limit there is nothing to count towards, so a single empty text is
        // emitted.
        if (info.DailyLimit is not { } limit)
        {
            Log.Error("There is no ad limit");
            return Observable.Return("");
        }
        // Without a bonus the daily limit is the target: a limit of 5 and a count of 2 give "2 /
        // 5".
        var needed = info.ExtraRewardInfo?.AdsNeeded ?? limit;
        // A change of the daily counter triggers each update, but the number shown is the separate
        // counter from GetAdCounterByPlace, read at that moment. Only when the daily limit is
        // reached is the limit itself shown.
        return DailyCounter
            .Select(watched =>
                watched == limit ? limit : state.State.PlayerAds.GetAdCounterByPlace(AdPlacement.DtoToMetaState())
            )
            .Select(count => FormattableString.Invariant($"{count} / {needed}"));
    }

    /// <summary>
    /// Null if the placement has no bonus, or if no reward can be created from it. Only the first
    /// reward is used.
    /// </summary>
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
        // A comparison with null is false, so a placement without a bonus never counts as earned.
        // If 3 advertisements are needed, 2 give no card and 3 do.
        var isEarned = WatchedToday(state.State) >= Placement.ExtraRewardInfo?.AdsNeeded;
        return isEarned && BonusOf(AdPlacement) is { } bonus ? cards.CreateRewardWindowReward(bonus) : null;
    }
}

public interface IShopOfferAdsFactory
{
    IShopOfferAdsPresentationModel Create(ShopOfferModel offer, OfferContext context, IShopAdsNotificator notificator);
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
        OfferContext context,
        IShopAdsNotificator notificator
    ) => new ShopOfferAdsPresentationModel(offer, context, mediator, state, symbols, cards, rewards, notificator);
}
