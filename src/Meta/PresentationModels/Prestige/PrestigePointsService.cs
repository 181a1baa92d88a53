using Kestro.Networking;
using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

/// <summary>Changes each full bar of points into a token, and fetches the new day's allowance when it is due.</summary>
public sealed class PrestigePointsService(
    IMediator mediator,
    IReadOnlyStateContainer<Player> playerState,
    IPexaTimeDispatcher timers,
    INetworkConnectionStateObserver connection,
    IDarkPocketState darkPocket
) : OnlineNetworkService(connection, darkPocket, disposeInDarkPocket: true)
{
    public void RefreshPrestigePointsLimit() =>
        mediator
            .Dispatch(new PrestigeCommand.RefreshPrestigeBarLimit())
            .Subscribe(_ => Log.Info("[PrestigePoints] Refresh prestige limit success"));

    protected override void OnNetworkEstablished(CompositeDisposable disposable)
    {
        var refreshTimes = playerState.Observe(player =>
            player.PlayerProgress.PrestigeTokenClaimedNextRefreshTime.Value
        );
        disposable.Add(
            playerState
                .ObservableState.Where(_ => mediator.Dispatch(new PrestigeQuery.IsPrestigeFeatureUnlocked()))
                .Take(1)
                .SelectMany(refreshTimes)
                .Select(time => timers.CallDelegateAtAsObservable(time))
                .Switch()
                .Subscribe(_ => RefreshPrestigePointsLimit())
        );

        // A new day frees a bar that has waited at the limit, though its points stay the same.
        // One exchange at a time: the points may change again while it waits for its turn.
        disposable.Add(
            playerState
                .Observe(player =>
                    (player.PlayerProgress.PrestigeTokenPoints, player.PlayerProgress.PrestigeTokensClaimed)
                )
                .Select(_ => Observable.Defer(Exchange))
                .Concat()
                .Subscribe()
        );
    }

    /// <summary>The queue logs a refusal; the bars after it are still to be exchanged.</summary>
    IObservable<Unit> Exchange() =>
        CanExchange()
            ? mediator.Dispatch(new PrestigeCommand.ClaimPrestigeTokenPoints()).Catch(Observable.Empty<Unit>())
            : Observable.Empty<Unit>();

    bool CanExchange()
    {
        var progress = playerState.State.PlayerProgress;
        return progress.PrestigeTokenPoints >= mediator.Dispatch(new PrestigeQuery.GetTokenCostForPoints())
            && progress.PrestigeTokensClaimed < mediator.Dispatch(new PrestigeQuery.GetDailyTokenLimit());
    }
}
