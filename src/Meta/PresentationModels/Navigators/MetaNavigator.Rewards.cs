/*
 * Claims rewards with mediator commands and then lets the reward navigator open what lies in its
 * storage. Quest and pass claims wait for the command's first value before they open anything,
 * while roadmap claims go on to OpenReward at once. Waits are kept in _subscriptions, so disposing
 * the navigator ends them.
 */
using Pexa.Meta.Models;

namespace Pexa.Meta.PresentationModels;

public sealed partial class MetaNavigator
{
    public void OpenReward()
    {
        Log.Info("[Rewards] Call OpenReward");
        // Without a reward navigator, claims are still dispatched but no reward window follows.
        if (rewardNavigator != null)
            Await(
                rewardNavigator.TryOpenRewardFromStorage(() =>
                    pendingAnimation.Trigger(CurrencyAnimationSourceType.AfterRewardWindowClaim)
                )
            );
    }

    public void OpenRoadmapReward(int rewardIndex)
    {
        mediator.Dispatch(new RoadmapCommand.ClaimRoadmapReward(rewardIndex));
        OpenReward();
    }

    public void OpenAllRoadmapReward()
    {
        mediator.Dispatch(new RoadmapCommand.ClaimRoadmapReward());
        OpenReward();
    }

    public void OpenQuestReward(int questId) =>
        Await(mediator.Dispatch(new QuestsCommand.ClaimReward(questId, LootStorageType.Queue)), OpenReward);

    public void OpenFandraPassFreeReward(int level) => Claim(new(level, paid: false));

    public void OpenFandraPassPremiumReward(int level) => Claim(new(level, paid: true));

    public void OpenFandraPassInfiniteReward() => Claim(new(claimAll: false, claimInfiniteReward: true));

    public void OpenFandraPassAllRewards() => Claim(new(claimAll: true, claimInfiniteReward: false));

    void Claim(FandraPassCommand.ClaimReward claim) => Await(mediator.Dispatch(claim), OpenReward);

    /// <summary>
    /// Runs <paramref name="then"/> after the first value of the stream, unless the menus are left before.
    /// </summary>
    void Await<T>(IObservable<T> stream, Action? then = null)
    {
        // The handle joins the set before the stream is subscribed, because a stream that emits at
        // once runs Finally inside Subscribe. Removal then finds and disposes the handle, and the
        // late assignment disposes the subscription too.
        var subscription = new SingleAssignmentDisposable();
        _subscriptions.Add(subscription);
        subscription.Disposable = stream
            .Take(1)
            .Finally(() => _subscriptions.Remove(subscription))
            .Subscribe(_ => then?.Invoke());
    }
}
