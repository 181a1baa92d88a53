using Kestro.Networking;
using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Exchanges each full bar of prestige points for a token, and requests the new daily limit when it is due.
/// </summary>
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

        // Observes the claimed tokens too: on a new day their number is reset, which allows the exchange of a bar that
        // was full at yesterday's limit. Exchanges run one after the other, since the points may change again
        // meanwhile.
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

    /// <summary>
    /// Exchanges a full bar, if the daily limit allows it. An error is ignored here (the request queue logs it), so
    /// that later exchanges still run.
    /// </summary>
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
