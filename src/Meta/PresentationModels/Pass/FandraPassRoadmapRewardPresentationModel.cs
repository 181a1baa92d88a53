/*
 * Models the two rewards of a level and what a click on them does. The state of a reward is not
 * stored but computed from the player's data on each read, and the observables compute it again
 * when the season's data changes. A click either claims the reward or points the player to what is
 * missing. Claiming opens a reward window and raises OnClaimed, while the state turns to Collected
 * only once the player's data says so.
 */
using Pexa.Meta.Models.FandraPass;
using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

public enum FandraPassRoadmapRewardState
{
    /// <summary>The reward needs the season pass, and the player has not bought it.</summary>
    Locked,

    /// <summary>The player has not reached the reward's level yet.</summary>
    Unlocked,
    /// <summary>
    /// The level is reached and, for a premium reward, the pass is bought. Only in this state does
    /// a click claim the reward.
    /// </summary>
    Available,
    Collected,
}

public interface IFandraPassRoadmapRewardPresentationModel : IFandraPassRewardPresentationModel
{
    IObservable<FandraPassRoadmapRewardState> State { get; }
    IRewardPresentationModel RewardModel { get; }
    PendingCurrencyAnimationHandle CurrencyAnimationHandle { get; }
}

/// <summary>The reward of one level on one of the two tracks.</summary>
public sealed class FandraPassRoadmapRewardPresentationModel(
    int level,
    bool paid,
    RewardResult reward,
    FandraPassServices pass
) : IFandraPassRoadmapRewardPresentationModel
{
    readonly ReactiveEvent<Unit> _onClaimed = new();

    public FandraPassRewardType RewardType => FandraPassRewardType.Default;
    public IObservable<FandraPassRoadmapRewardState> State => pass.Following(() => CurrentState).DistinctUntilChanged();
    public bool AvailableToClaim => CurrentState == FandraPassRoadmapRewardState.Available;
    public IObservable<bool> AvailableToClaimObservable => pass.Following(() => AvailableToClaim);
    public IObservable<Unit> OnClaimed => _onClaimed;
    public IObservable<bool> IsHighlighted => Card?.IsHighlighted ?? Observable.Return(false);

    /// <summary>
    /// Created on first use and then kept. First throws on an empty sequence, so the reward has to
    /// yield at least one data entry.
    /// </summary>
    public IRewardPresentationModel RewardModel =>
        field ??= pass.Rewards.Create(
            pass.RewardData.Create(reward).First(),
            RewardPreset.Roadmap,
            hideCount: false,
            hideCountInner: true
        );

    public PendingCurrencyAnimationHandle CurrencyAnimationHandle =>
        field ??= new(pass.PendingAnimation, CurrencyAnimationSourceType.AfterRewardWindowClaim);

    bool IsReached => pass.Season.Level >= level;

    /// <summary>
    /// The order of the checks matters: a claimed reward is Collected whatever else holds, and a
    /// premium reward without the pass is Locked even on a reached level. For a player on level 5
    /// without the pass and without claims, the premium reward of level 3 is Locked, the free one
    /// is Available, and the free one of level 7 is Unlocked.
    /// </summary>
    FandraPassRoadmapRewardState CurrentState =>
        pass.State.State.IsFandraPassRewardClaimed(level, paid) ? FandraPassRoadmapRewardState.Collected
        : paid && !pass.Season.Paid ? FandraPassRoadmapRewardState.Locked
        : IsReached ? FandraPassRoadmapRewardState.Available
        : FandraPassRoadmapRewardState.Unlocked;

    /// <summary>
    /// Null if the reward's model can't be highlighted. An error is logged, IsHighlighted then
    /// gives false, and SetHighlighted does nothing.
    /// </summary>
    IHighlightablePresentationModel? Card
    {
        get
        {
            if (RewardModel.RewardModel is IHighlightablePresentationModel card)
                return card;
            Log.Once(
                LogLevel.Error,
                $"Provided reward is not selectable(level: {level} isPaid:{paid} rewardModelType:{RewardModel.RewardModel.GetType().Name} rewardDataType:{RewardModel.RewardData.Type})"
            );
            return null;
        }
    }

    public void SetHighlighted(bool highlighted) => Card?.SetHighlighted(highlighted);

    /// <summary>
    /// While the level isn't reached, a free reward answers with a toast. A premium one offers to
    /// buy levels if the player has the pass, and otherwise the pass itself.
    /// </summary>
    public void Click()
    {
        if (AvailableToClaim)
            Claim();
        else if (IsReached)
            return;
        else if (!paid)
            pass.Toasts.Publish(FandraPassRewardStaticData.GetNotAvailableToast());
        else if (pass.Season.Paid)
            pass.Dialogs.Enqueue(pass.PassDialogs.CreateBuyLevels(level));
        else
            pass.Dialogs.Enqueue(pass.PassDialogs.CreatePurchase());
    }

    void Claim()
    {
        // The first list takes levels of the free track and the second those of the premium track,
        // so exactly one of them holds this level.
        var query = new FandraPassQuery.GetFandraPassCombinedRewards(paid ? [] : [level], paid ? [level] : []);
        CurrencyAnimationHandle.ScheduleLoot(pass.Mediator.Dispatch(query).loot);
        if (paid)
            pass.Navigator.OpenFandraPassPremiumReward(level);
        else
            pass.Navigator.OpenFandraPassFreeReward(level);
        _onClaimed.Raise();
    }
}

public interface IFandraPassDoubleRewardMilestonePresentationModel : IFandraPassMilestonePresentationModel
{
    IFandraPassRoadmapRewardPresentationModel PremiumReward { get; }
    IFandraPassRoadmapRewardPresentationModel FreeReward { get; }
    int Level { get; }
    IObservable<string> NumberState { get; }
}

/// <summary>One level of the track, with its two rewards.</summary>
public sealed class FandraPassDoubleRewardMilestonePresentationModel(
    int level,
    FandraPassRewards rewards,
    FandraPassServices pass
) : IFandraPassDoubleRewardMilestonePresentationModel
{
    public const string ACTIVE = "Active";
    public const string INACTIVE = "Inactive";

    public PoolableComponentType Type => PoolableComponentType.FandraPassMilestone;
    public int Level => level;
    public IObservable<string> NumberState => pass.Following(() => pass.Season.Level < level ? INACTIVE : ACTIVE);

    /// <summary>
    /// The initializer creates the reward once. FandraPassModuleModel uses the instance as a
    /// dictionary key, so a new object on each read would not be found there.
    /// </summary>
    public IFandraPassRoadmapRewardPresentationModel PremiumReward { get; } =
        new FandraPassRoadmapRewardPresentationModel(level, paid: true, rewards.PaidRewards[level], pass);

    public IFandraPassRoadmapRewardPresentationModel FreeReward { get; } =
        new FandraPassRoadmapRewardPresentationModel(level, paid: false, rewards.FreeRewards[level], pass);
}
