using Kestro.Networking;
using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

/// <summary>Fetches the season anew when it ends, and when the day of its endless box does.</summary>
public sealed class FandraPassUpdateService(
    INetworkConnectionStateObserver connectionState,
    IDarkPocketState darkPocketState,
    IPexaTimeDispatcher timeDispatcher,
    IReadOnlyStateContainer<Player> state,
    IMediator mediator
) : OnlineNetworkService(connectionState, darkPocketState)
{
    const float FirstRetrySeconds = 3,
        LongestRetrySeconds = 60;

    protected override void OnNetworkEstablished(CompositeDisposable disposable)
    {
        var seasonEnds = state
            .Observe(player => player.FandraPassSeason.Id)
            .Where(id => id > 0)
            .Select(_ =>
                timeDispatcher.CallDelegateAtAsObservable(
                    mediator.Dispatch(new FandraPassQuery.GetFandraPassExpirationTime())
                )
            )
            .Switch();
        disposable.Add(seasonEnds.Select(_ => UpdateSeason(FirstRetrySeconds)).Switch().Subscribe());

        var dayEnds = state
            .Observe(player => player.FandraPassSeason.InfiniteRewardsRefreshTime.Value)
            .Where(time => time > 0)
            .Select(time => timeDispatcher.CallDelegateAtAsObservable(time))
            .Switch();
        disposable.Add(dayEnds.SelectMany(_ => Update().Catch(Observable.Empty<Unit>())).Subscribe());
    }

    /// <summary>What is left of the old season comes as orders, so those that wait are accepted first.</summary>
    IObservable<Unit> UpdateSeason(float retrySeconds) =>
        state
            .Observe(player => player.HasUnacceptedOrders())
            .Where(hasOrders => !hasOrders)
            .Take(1)
            .SelectMany(_ => Update())
            .Catch(
                (Exception _) =>
                    Streams
                        .After(retrySeconds, unscaled: true)
                        .SelectMany(_ => UpdateSeason(MathF.Min(2 * retrySeconds, LongestRetrySeconds)))
            );

    IObservable<Unit> Update() => Observable.Defer(() => mediator.Dispatch(new FandraPassCommand.UpdateFandraPass()));
}
