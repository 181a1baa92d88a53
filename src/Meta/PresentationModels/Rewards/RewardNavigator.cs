using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

/// <summary>Opens reward windows. A reward is accepted as soon as its window appears, not when it closes.</summary>
public class RewardNavigator(
    RewardWindowServices services,
    IDialogDataQueue dialogs,
    IRewardInfoFactory rewardInfos,
    ICurrentRewardInfoProvider storedRewards,
    ILootStorage lootStorage,
    Lazy<INewCharacterWindowDialogFactory> newHeroWindows
) : IRewardNavigator, IDisposable
{
    readonly ReactiveEvent<Unit> _onRewardClaim = new();
    readonly List<FullScreenPopupData> _windows = [];
    IRewardInfo? _queuedReward;

    public IObservable<Unit> OnRewardClaim => _onRewardClaim;

    protected RewardWindowServices Services => services;
    IMediator Mediator => services.Mediator;

    public IObservable<Unit> TryOpenRewardFromStorage(Action? afterClaim = null) =>
        Observable.Create<Unit>(observer =>
        {
            // The reward's window may still be queued behind another. It must not get a second one.
            if (storedRewards.GetCurrentRewardInfo() is not { } info || info == _queuedReward)
            {
                Finish(observer);
                return Disposable.Empty;
            }

            _queuedReward = info;
            Show(info, isGiven: true, () => new RewardsDialogData(services, info), Accept, afterClaim);
            return Disposable.Empty;

            void Accept()
            {
                Log.Info("[Rewards] Accept reward");
                lootStorage.RemoveFirst();
                Finish(observer);
                _onRewardClaim.Raise();
            }
        });

    public IObservable<Unit> OpenReward(Order order, Action? onOpen = null, Action? onClose = null) =>
        OpenReward(order, info => new RewardsDialogData(services, info), onOpen, onClose);

    public IObservable<Unit> ShowQuestProgress(IReadOnlyDictionary<int, int> previousProgress) =>
        Observable.Create<Unit>(observer =>
        {
            var dialog = new RewardsDialogData(services, previousProgress);
            var closing = dialog
                .OnClose.Take(1)
                .Subscribe(_ =>
                {
                    Mediator.Dispatch(
                        new QuestsCommand.ClaimAllQuestRewards(QuestType.DAILY_QUEST, LootStorageType.None)
                    );
                    Finish(observer);
                });
            dialogs.Enqueue(dialog);
            return closing;
        });

    /// <summary>Removes the windows with the scene, because they would lie over the next one. A reward whose window
    /// wasn't shown yet is still waiting, and gets a new one.</summary>
    public void Dispose()
    {
        // The last one comes first. Otherwise the next one would be shown, and so accepted.
        foreach (var window in Enumerable.Reverse(_windows))
            dialogs.Dequeue(window);
    }

    protected IObservable<Unit> OpenReward(
        Order order,
        Func<IRewardInfo, FullScreenPopupData> createDialog,
        Action? onOpen = null,
        Action? onClose = null
    ) =>
        Observable.Create<Unit>(observer =>
        {
            var id = order.Id;
            var source = order.Delta.Source;
            var conversion = new AccountQuery.GetConversionLoot(order.Delta.Loot.ToDto(), services.State.State, source);
            var info = rewardInfos.Create(Mediator.Dispatch(conversion).Loot, source);
            return Show(info, isGiven: false, () => createDialog(info), AcceptOrder, Complete);

            void AcceptOrder()
            {
                onOpen?.Invoke();
                Mediator.Dispatch(new AccountCommand.AcceptOrder(id)).Subscribe();
                _onRewardClaim.Raise();
            }

            void Complete()
            {
                onClose?.Invoke();
                Finish(observer);
            }
        });

    static void Finish(IObserver<Unit> observer)
    {
        observer.OnNext(Unit.Default);
        observer.OnCompleted();
    }

    /// <summary>
    /// Queues a window for each hero that the reward unlocks, then one for the reward itself, unless it consists only
    /// of those heroes.
    /// </summary>
    /// <param name="isGiven">Whether the reward's hero shards have already been added to the player's.</param>
    IDisposable Show(
        IRewardInfo info,
        bool isGiven,
        Func<FullScreenPopupData> createDialog,
        Action onShow,
        Action? onClose
    )
    {
        var rewards = info.AllRewards.ToList();
        if (rewards.Count == 0)
        {
            onShow();
            onClose?.Invoke();
            return Disposable.Empty;
        }

        var heroRewards = rewards.Where(reward => UnlocksHero(reward, isGiven)).ToList();
        var hasMore = heroRewards.Count < rewards.Count;
        var activeHero = services.State.State.Formations.ActiveHeroId;
        var windows = heroRewards
            .Select(reward =>
                newHeroWindows.Value.CreateDialog(reward.HeroShard!.HeroId, activeHero, hasMore, info.Reason)
            )
            .ToList();
        if (hasMore)
            windows.Add(createDialog());

        var acceptingWindow = hasMore ? windows[^1] : windows[0];
        var subscriptions = new CompositeDisposable(
            acceptingWindow.OnShow.Take(1).Subscribe(_ => onShow()),
            windows[^1].OnClose.Take(1).Subscribe(_ => onClose?.Invoke())
        );
        _windows.AddRange(windows);
        windows.ForEach(dialogs.Enqueue);
        return subscriptions;
    }

    bool UnlocksHero(RewardData reward, bool isGiven)
    {
        if (reward.HeroShard is not { } shard)
            return false;
        var shards = Mediator.Dispatch(new HeroQuery.GetHeroShards(shard.HeroId)) + (isGiven ? 0 : shard.Count);
        return shards >= Mediator.Dispatch(new HeroQuery.GetHeroShardsToUnlock(shard.HeroId));
    }
}
