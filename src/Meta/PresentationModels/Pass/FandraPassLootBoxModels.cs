using Pexa.Meta.Models.FandraPass;

namespace Pexa.Meta.PresentationModels;

public enum FandraPassLootBoxState
{
    Active,
    Inactive,
}

public interface IFandraPassLootBoxRewardPresentationModel : IFandraPassRewardPresentationModel
{
    IObservable<FandraPassLootBoxState> State { get; }
}

/// <summary>
/// The endless box behind the last level of the season pass. It fills with points again and again, and can be opened a
/// limited number of times a day.
/// </summary>
public sealed class FandraPassLootBoxRewardPresentationModel(FandraPassServices pass)
    : IFandraPassLootBoxRewardPresentationModel
{
    readonly ReactiveProperty<bool> _isHighlighted = new();
    readonly ReactiveEvent<Unit> _onClaimed = new();

    public FandraPassRewardType RewardType => FandraPassRewardType.InfinityBox;
    public IObservable<bool> IsHighlighted => _isHighlighted;
    public IObservable<Unit> OnClaimed => _onClaimed;
    public IObservable<bool> AvailableToClaimObservable => pass.Following(() => AvailableToClaim);
    public bool AvailableDailyLimit =>
        pass.Mediator.Dispatch(new FandraPassQuery.IsFandraPassInfiniteRewardLimitAvailable());
    public FandraPassInfiniteRewardSettings Settings =>
        pass.Mediator.Dispatch(new FandraPassQuery.GetFandraPassInfiniteRewardSettings());

    /// <summary>
    /// Whether the box is full. <see cref="AvailableDailyLimit"/> tells whether it can still be opened today.
    /// </summary>
    public bool AvailableToClaim =>
        pass.Season.Level >= pass.MaxLevel
        && pass.Mediator.Dispatch(new FandraPassQuery.GetFandraPassInfiniteReward()).Loot != null;

    public IObservable<FandraPassLootBoxState> State =>
        AvailableToClaimObservable.Select(isFull =>
            isFull ? FandraPassLootBoxState.Active : FandraPassLootBoxState.Inactive
        );

    public void SetHighlighted(bool highlighted) => _isHighlighted.Value = highlighted;

    public void Click()
    {
        if (!AvailableToClaim)
        {
            pass.Toasts.Publish(FandraPassRewardStaticData.GetInfinityNotAvailableToast());
            return;
        }
        if (!AvailableDailyLimit)
        {
            pass.Toasts.Publish(FandraPassRewardStaticData.GetInfinityRewardLimitToast(Settings.RewardsPerDay));
            return;
        }
        pass.Navigator.OpenFandraPassInfiniteReward();
        _onClaimed.Raise();
    }
}

public interface IFandraPassLootBoxMilestonePresentationModel : IFandraPassMilestonePresentationModel
{
    IFandraPassLootBoxRewardPresentationModel Reward { get; }

    /// <summary>
    /// How full the box is. Null once the day's limit is reached; <see cref="TimerLabel"/> is shown instead then.
    /// </summary>
    IObservable<LabelModel?> DescriptionLabel { get; }
    IObservable<TimerLabelModel?> TimerLabel { get; }
}

public sealed class FandraPassLootBoxMilestonePresentationModel(FandraPassServices pass)
    : IFandraPassLootBoxMilestonePresentationModel
{
    public const string DEFAULT_LABEL_ALIAS = "endless_chest_fandra_pass";
    public const string DESCRIPTION_LABEL_ALIAS = "endless_chest_fandra_pass_description";
    public const string TIMER_LABEL_ALIAS = "endless_chest_fandra_pass_limit";

    readonly FandraPassLootBoxRewardPresentationModel _box = new(pass);

    public PoolableComponentType Type => PoolableComponentType.FandraPassInfiniteReward;
    public IFandraPassLootBoxRewardPresentationModel Reward => _box;
    public IObservable<LabelModel?> DescriptionLabel =>
        pass.Following(() => _box.AvailableDailyLimit ? Describe() : null);
    public IObservable<TimerLabelModel?> TimerLabel =>
        pass.Following(() => _box.AvailableDailyLimit ? null : CreateTimer());

    LabelModel Describe()
    {
        var needed = _box.Settings.PointsNeeded;
        if (pass.Season.Level < pass.MaxLevel)
            return LabelModel.Alias(DEFAULT_LABEL_ALIAS, $"{needed}");
        var progress = _box.AvailableToClaim ? needed : (pass.Season.Points - pass.Thresholds[pass.MaxLevel]) % needed;
        return LabelModel.Alias(DESCRIPTION_LABEL_ALIAS, $"{progress} / {needed}");
    }

    TimerLabelModel CreateTimer() =>
        new(DateTime.UnixEpoch.AddMilliseconds(pass.Season.InfiniteRewardsRefreshTime.Value), TIMER_LABEL_ALIAS);
}
