using Kestro.DataQueue;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Presents the player's unaccepted orders (rewards from the server), one at a time, the oldest first.
/// </summary>
public sealed class MetaPendingOrderService(
    INetworkConnectionRequestState requests,
    IRewardNavigator rewards,
    IHeroLevelUpNavigator heroLevelUps,
    IReadOnlyStateContainer<Player> state,
    IRewardInfoFactory rewardInfos,
    IMediator mediator,
    IPendingCurrencyAnimation pendingAnimation,
    IMatchmakingProvider matchmaking
) : IInitializable, IDisposable
{
    readonly DataQueue<OrderHolder> _queue = new("pending order");
    readonly CompositeDisposable _subscriptions = [];

    public void Initialize()
    {
        // A window that comes up while a match is loading would be accepted unseen. The next menus show it.
        _subscriptions.Add(matchmaking.OnStartBattle.Subscribe(_ => Dispose()));
        _subscriptions.Add(_queue.CurrentItem.OfType<OrderHolder>().Subscribe(ShowOrder));
        _subscriptions.Add(state.PendingOrderAddAsObservable().Subscribe(added => _queue.Enqueue(new(added.Item.Id))));
        foreach (var id in state.State.GetUnacceptedOrders().Select(order => order.Id).ToList())
            _queue.Enqueue(new(id));
    }

    public void Dispose()
    {
        _subscriptions.Dispose();
        _queue.Dispose();
    }

    void ShowOrder(OrderHolder holder)
    {
        var waiting = new SingleAssignmentDisposable();
        _subscriptions.Add(waiting);
        waiting.Disposable = requests
            .StateChangeQuery.Counts.CombineLatest(
                matchmaking.InMatchmaking,
                (count, isSearching) => count == 0 && !isSearching
            )
            .Where(isFree => isFree)
            .Take(1)
            .Subscribe(_ => Show());

        // A presentation that has begun ends even if the menus are left meanwhile, because the order may already be
        // accepted while what it brings is still on its way.
        void Show()
        {
            _subscriptions.Remove(waiting);
            Observable.Defer(() => ShowUnacceptedLoot(holder.Id)).Take(1).Subscribe(_ => { }, Fail, Next);
        }

        // An order that can't be accepted must not block those behind it.
        void Fail(Exception error)
        {
            Log.Error($"[Rewards] Order {holder.Id} could not be presented: {error.Message}");
            Next();
        }

        void Next()
        {
            if (!_subscriptions.IsDisposed)
                _queue.Dequeue(holder);
        }
    }

    IObservable<Unit> ShowUnacceptedLoot(long id)
    {
        // The order may have been accepted elsewhere while it was queued.
        if (state.State.GetPendingOrderById(id) is not { } order)
            return Observable.Return(Unit.Default);

        var info = rewardInfos.Create(order.Delta.Loot.ToDto(), order.Delta.Source);
        if (info.StylePoints > 0 && info.AllRewards.All(reward => reward.Type == RewardDataType.StylePoints))
            return mediator.Dispatch(new AccountCommand.AcceptOrder(id));

        if (order.Delta.Loot.ContainHeroIdForUpgrade())
            return heroLevelUps.OpenHeroUpgradeReward(order);

        return rewards.OpenReward(
            order,
            () => pendingAnimation.Trigger(CurrencyAnimationSourceType.BeforeRewardWindowClaim),
            () => pendingAnimation.Trigger(CurrencyAnimationSourceType.AfterRewardWindowClaim)
        );
    }

    /// <summary>An order in the queue, which takes only objects and therefore not the bare id.</summary>
    sealed class OrderHolder(long id)
    {
        public long Id => id;
    }
}
