using Kestro.Networking;
using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Requests new data from the server when the season ends, and when the daily limit of the endless box is reset.
/// </summary>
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

    /// <summary>
    /// Requests the new season, and tries again with growing pauses if that fails. Unclaimed rewards of the old season
    /// arrive as orders, so it waits until earlier orders are accepted.
    /// </summary>
    IObservable<Unit> UpdateSeason(float retrySeconds) =>
        state
            .Observe(player => player.HasUnacceptedOrders())
            .Where(hasOrders => !hasOrders)
            .Take(1)
            // A refused command ends without a value, which LastAsync turns into an error.
            .SelectMany(_ => Update().LastAsync())
            .Catch(
                (Exception _) =>
                    Streams
                        .After(retrySeconds, unscaled: true)
                        .SelectMany(_ => UpdateSeason(MathF.Min(2 * retrySeconds, LongestRetrySeconds)))
            );

    IObservable<Unit> Update() => Observable.Defer(() => mediator.Dispatch(new FandraPassCommand.UpdateFandraPass()));
}
