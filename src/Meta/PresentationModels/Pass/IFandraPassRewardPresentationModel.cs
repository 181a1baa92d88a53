using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

public enum FandraPassRewardType
{
    Default,
    InfinityBox,
}

/// <summary>An element of the track: a level, or the endless box behind the last level.</summary>
public interface IFandraPassMilestonePresentationModel : IPoolablePresentationModel;

/// <summary>Something on the track that can be selected and claimed.</summary>
public interface IFandraPassRewardPresentationModel : IHighlightablePresentationModel
{
    FandraPassRewardType RewardType { get; }
    bool AvailableToClaim { get; }
    IObservable<bool> AvailableToClaimObservable { get; }
    IObservable<Unit> OnClaimed { get; }
    void Click();
}

/// <summary>The services that all models of the season pass need.</summary>
public sealed record FandraPassServices(
    IMediator Mediator,
    IReadOnlyStateContainer<Player> State,
    IMetaNavigator Navigator,
    IToastPublisher Toasts,
    IDialogDataQueue Dialogs,
    IFandraPassDialogFactory PassDialogs,
    IRewardDataFactory RewardData,
    IRewardModelFactory Rewards,
    IPendingCurrencyAnimation PendingAnimation
)
{
    public FandraPassPlayerSeason Season => State.State.FandraPassSeason;
    public int MaxLevel => Mediator.Dispatch(new FandraPassQuery.GetFandraPassMaxLevel());

    /// <summary>The number of points at which each level is reached, by level.</summary>
    public IReadOnlyDictionary<int, int> Thresholds =>
        Mediator.Dispatch(new FandraPassQuery.GetFandraPassLevelUpCost());

    /// <summary>Computes a value now, and again after each change of the season's data.</summary>
    public IObservable<T> Following<T>(Func<T> value) =>
        State.Observe(player => player.FandraPassSeason).Select(_ => value());
}

public static class FandraPassRewardStaticData
{
    public static ToastModel GetNotAvailableToast() => new(LabelModel.Alias("fandra_pass_not_enough_lvl"));

    public static ToastModel GetInfinityRewardLimitToast(int dailyLimit) =>
        new(LabelModel.Alias("fandra_pass_infinity_reward_limit_toast", $"{dailyLimit}"));

    public static ToastModel GetInfinityNotAvailableToast() =>
        new(LabelModel.Alias("fandra_pass_infinity_not_available"));
}
