using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Platform.Advertising;

namespace Pexa.Meta.PresentationModels;

public enum RewardsWindowType
{
    Default,
    Quests,
}

/// <summary>The services that all reward windows need.</summary>
public sealed record RewardWindowServices(
    IReadOnlyStateContainer<Player> State,
    IMediator Mediator,
    IItemSizeProvider ItemSizes,
    IRewardModelFactory Rewards,
    IQuestModelFactory Quests,
    IUpgradeWindowModelFactory UpgradeWindows,
    IPendingCurrencyAnimation PendingAnimation,
    TurnedMachine Machine,
    IAdvertisement? Advertisement = null
);

/// <summary>
/// The window that shows a reward that the player has just received, or the progress of their daily quests after a
/// match.
/// </summary>
public partial class RewardsDialogData : FullScreenPopupData
{
    public const string REWARDS_TITLE = "rewards";
    public const string QUESTS_TITLE = "daily_quests_window";

    readonly RewardWindowServices _services;
    readonly IRewardInfo? _rewardInfo;
    readonly ReactiveProperty<RecycleCollectionPresentationModel?> _cards = new();

    /// <param name="showCurrencies">
    /// Whether the top bar shows the player's amounts of the currencies in the reward.
    /// </param>
    public RewardsDialogData(RewardWindowServices services, IRewardInfo rewardInfo, bool showCurrencies = true)
    {
        _services = services;
        _rewardInfo = rewardInfo;
        // Created at once, since it has to record the style points before the reward is added.
        LevelUpWidgetModel = services.UpgradeWindows.Create(rewardInfo.Loot);
        if (!showCurrencies)
            return;

        var currencies = rewardInfo.AllCurrencyTypes;
        AddCurrency([.. HasTokenPoints ? currencies.Union([CurrencyConstants.TOKENS]) : currencies]);
    }

    public override FullScreenDialogType DialogType => FullScreenDialogType.RewardsPopup;
    public RewardsWindowType WindowType => _rewardInfo == null ? RewardsWindowType.Quests : RewardsWindowType.Default;
    public LabelModel Title => LabelModel.Alias(_rewardInfo == null ? QUESTS_TITLE : REWARDS_TITLE);
    public LabelModel ContinueButtonLabel => LabelModel.Alias(_rewardInfo == null ? "continue" : "claim");
    public LevelUpWidgetModel? LevelUpWidgetModel { get; }

    /// <summary>
    /// Shows prestige token points, which have no card. Null if the reward has none, or if the player hasn't unlocked
    /// prestige yet.
    /// </summary>
    public ITokenWidgetModel? TokenWidgetModel =>
        HasTokenPoints && Mediator.Dispatch(new PrestigeQuery.IsPrestigeFeatureUnlocked())
            ? new TokenWidgetModel(_services.State, Mediator, true)
            : null;

    public bool SparkAnimation =>
        _rewardInfo?.Reason
            is AssetsChangeReason.GachaRoll
                or AssetsChangeReason.GachaAdRewardLoot
                or AssetsChangeReason.GachaRollFreeToTake;

    /// <summary>The path of the gacha machine that the reward rolls out of; null for a reward from elsewhere.</summary>
    public string? MachinePath => SparkAnimation ? _services.Machine.ArtPath : null;

    /// <summary>Whether the reward has hero shards or customization items, or comes from the gacha machine.</summary>
    public bool IsRare => SparkAnimation || _rewardInfo?.Loot is { Shards.Count: > 0 } or { Customizations.Count: > 0 };

    /// <summary>The sound that greets the best part of the reward. A new hero has a window with its own.</summary>
    public string Fanfare =>
        _rewardInfo?.Loot switch
        {
            { Customizations.Count: > 0 } => "rewards/fanfare",
            { Shards.Count: > 0 } or { Cards.Count: > 0 } => "rewards/shards",
            _ => "ui/reward",
        };

    /// <summary>
    /// The cards of the rewards. They are created anew when an advertisement has added to the reward. The quest window
    /// has none.
    /// </summary>
    public IObservable<RecycleCollectionPresentationModel> CollectionModel =>
        Observable.Defer(() =>
        {
            if (_rewardInfo != null)
                _cards.Value ??= CreateCards(_rewardInfo, hideCountInner: true);
            return _cards.OfType<RecycleCollectionPresentationModel>();
        });

    /// <summary>
    /// The button that adds to the reward for watching an advertisement; null if that is not offered, or has been used.
    /// </summary>
    public IObservable<IButtonModel?> AdvertisementButton =>
        Observable.Create<IButtonModel?>(observer =>
        {
            if (_rewardInfo is not { } info || _services.Advertisement is not { } ads || !OffersAd(info.Advertisement))
            {
                observer.OnNext(null);
                return Disposable.Empty;
            }

            var button = new ButtonModel(UiKeyCommand.OptionalButton1);
            observer.OnNext(button);
            return ads.ShowVideoOn(button.OnClick, info.Advertisement)
                .Take(1)
                .Subscribe(_ =>
                {
                    GiveAdReward(info);
                    observer.OnNext(null);
                });
        });

    IMediator Mediator => _services.Mediator;
    Player Player => _services.State.State;
    bool HasTokenPoints => _rewardInfo is { PrestigeTokenPoints: not 0 };
    bool IsAdWatched { get; set; }

    public void GiveAdReward(IRewardInfo rewardInfo)
    {
        Log.Info("Advertisement Step giving reward");
        IsAdWatched = true;
        var placement = rewardInfo.Advertisement;
        var extra = Mediator.Dispatch(new AdvertisementQuery.GenerateAdvertisingLoot(placement, rewardInfo.Loot));
        Mediator
            .Dispatch(new AdvertisementCommand.ConfirmAdvertisement(placement, extra, LootStorageType.None))
            .Subscribe(_ =>
            {
                if (extra.Loot != null)
                    rewardInfo.MergeWithAdvertisement(extra.Loot, _services.State);
                _cards.Value = CreateCards(rewardInfo, hideCountInner: false);
            });
    }

    public override void Close()
    {
        base.Close();
        _services.PendingAnimation.Trigger(CurrencyAnimationSourceType.AfterRewardWindowClaim);
    }

    bool OffersAd(pexaDTO.AdPlace placement) =>
        placement != pexaDTO.AdPlace.Unknown && !IsAdWatched && Mediator.CanWatchAd(Player, placement);

    RecycleCollectionPresentationModel CreateCards(IRewardInfo info, bool hideCountInner) =>
        CreateList(_services.Rewards.Create(info, hideCount: false, hideCountInner));

    RecycleCollectionPresentationModel CreateList(IEnumerable<IPoolablePresentationModel> items) =>
        new([.. items], keepPosition: false, _services.ItemSizes, contentCenter: true);
}

/// <summary>The reward window after a match, from which the player can start the next match directly.</summary>
public sealed class FightRewardsDialogData(
    RewardWindowServices services,
    IRewardInfo rewardInfo,
    bool allowPlayAgain,
    bool showCurrencies = true
) : RewardsDialogData(services, rewardInfo, showCurrencies)
{
    readonly ReactiveEvent<Unit> _onPlayAgain = new();

    public bool AllowPlayAgain => allowPlayAgain;
    public IObservable<Unit> OnPlayAgain => _onPlayAgain;

    public void PlayAgain()
    {
        if (allowPlayAgain)
            _onPlayAgain.Raise();
    }
}
