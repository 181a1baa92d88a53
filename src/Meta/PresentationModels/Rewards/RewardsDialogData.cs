using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Platform.Advertising;

namespace Pexa.Meta.PresentationModels;

public enum RewardsWindowType
{
    Default,
    Quests,
}

/// <summary>What every reward window is made with.</summary>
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

/// <summary>Shows what the player has just received, or how far a match has moved his daily quests.</summary>
public partial class RewardsDialogData : FullScreenPopupData
{
    public const string REWARDS_TITLE = "rewards";
    public const string QUESTS_TITLE = "daily_quests_window";

    readonly RewardWindowServices _services;
    readonly IRewardInfo? _rewardInfo;
    readonly ReactiveProperty<RecycleCollectionPresentationModel?> _cards = new();

    /// <param name="showCurrencies">The wallet holds the currencies of the reward.</param>
    public RewardsDialogData(RewardWindowServices services, IRewardInfo rewardInfo, bool showCurrencies = true)
    {
        _services = services;
        _rewardInfo = rewardInfo;
        // Made now, because it starts from the points before the reward.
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

    /// <summary>For token points, which have no card; none before the player has reached prestige.</summary>
    public ITokenWidgetModel? TokenWidgetModel =>
        HasTokenPoints && Mediator.Dispatch(new PrestigeQuery.IsPrestigeFeatureUnlocked())
            ? new TokenWidgetModel(_services.State, Mediator, true)
            : null;

    public bool SparkAnimation =>
        _rewardInfo?.Reason
            is AssetsChangeReason.GachaRoll
                or AssetsChangeReason.GachaAdRewardLoot
                or AssetsChangeReason.GachaRollFreeToTake;

    /// <summary>The machine that the reward rolls out of; null for one that comes as a present.</summary>
    public string? MachinePath => SparkAnimation ? _services.Machine.ArtPath : null;

    /// <summary>It holds a piece of a hero or something to wear, or comes out of a capsule.</summary>
    public bool IsRare => SparkAnimation || _rewardInfo?.Loot is { Shards.Count: > 0 } or { Customizations.Count: > 0 };

    /// <summary>Again when an advertisement has added to them; never in the quest window.</summary>
    public IObservable<RecycleCollectionPresentationModel> CollectionModel =>
        Observable.Defer(() =>
        {
            if (_rewardInfo != null)
                _cards.Value ??= CreateCards(_rewardInfo, hideCountInner: true);
            return _cards.OfType<RecycleCollectionPresentationModel>();
        });

    /// <summary>Null when there is nothing to be had for an advertisement, or no more.</summary>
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
            return button
                .OnClick.Select(_ => ads.TryShowVideo(info.Advertisement))
                .Switch()
                .Where(isEarned => isEarned)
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
        var place = rewardInfo.Advertisement;
        var extra = Mediator.Dispatch(new AdvertisementQuery.GenerateAdvertisingLoot(place, rewardInfo.Loot));
        Mediator
            .Dispatch(new AdvertisementCommand.ConfirmAdvertisement(place, extra, LootStorageType.None))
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

    bool OffersAd(pexaDTO.AdPlace place) =>
        place != pexaDTO.AdPlace.Unknown && !IsAdWatched && Mediator.CanWatchAd(Player, place);

    RecycleCollectionPresentationModel CreateCards(IRewardInfo info, bool hideCountInner) =>
        ListOf(_services.Rewards.Create(info, hideCount: false, hideCountInner));

    RecycleCollectionPresentationModel ListOf(IEnumerable<IPoolablePresentationModel> items) =>
        new([.. items], keepPosition: false, _services.ItemSizes, contentCenter: true);
}

/// <summary>The reward of a match, from which the player can go straight into the next.</summary>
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
