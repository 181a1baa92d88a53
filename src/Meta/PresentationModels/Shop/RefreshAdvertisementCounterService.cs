/*
 * Watches the player's advertisement data while the network is up and turns each change into two
 * streams of placements. One gives the used-up placements at once, the other gives all used
 * placements when the first of them renews. Both end in Refresh, which sends a single command for
 * the whole list.
 */
using Kestro.Networking;
using Pexa.Meta.Network;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Asks the server to reset the daily counters of advertisement placements: at once for those that have reached their
/// limit, since the counts may be from yesterday, and at the end of the day for all that were used.
/// </summary>
public sealed class RefreshAdvertisementCounterService(
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    IServerTimeProvider serverTime,
    IPexaTimeDispatcher timers,
    INetworkConnectionStateObserver connection,
    IDarkPocketState darkPocket
) : OnlineNetworkService(connection, darkPocket)
{
    protected override void OnNetworkEstablished(CompositeDisposable disposable)
    {
        var changes = state.Observe(player => player.PlayerAds);
        var usedUp = changes.Select(_ => GetUsedPlacements().Where(placement => placement.IsUsedUp).ToList());
        // Switch drops the timer of the previous state, so a renewal is sent only for the latest
        // counters.
        var expired = changes.Select(_ => ObserveFirstRenewal(GetUsedPlacements())).Switch();
        disposable.Add(usedUp.Merge(expired).Where(placements => placements.Count > 0).SelectMany(Refresh).Subscribe());
    }

    IObservable<Unit> Refresh(List<UsedPlacement> placements) =>
        mediator.Dispatch(
            new AdvertisementCommand.RefreshAdsDailyTime([.. placements.Select(placement => placement.Id)])
        );

    /// <summary>
    /// One timer serves the whole list: with renewals at 100 and 200 it fires at 100 and passes on
    /// both placements. The empty list is handled apart because Min throws on it.
    /// </summary>
    IObservable<List<UsedPlacement>> ObserveFirstRenewal(List<UsedPlacement> placements) =>
        placements.Count == 0
            ? Observable.Empty<List<UsedPlacement>>()
            : timers
                .CallDelegateAtAsObservable(placements.Min(placement => placement.RenewsAt))
                .Select(_ => placements);

    List<UsedPlacement> GetUsedPlacements()
    {
        var placements = new List<UsedPlacement>();
        foreach (var entry in state.State.PlayerAds.AdEntriesList.Where(entry => !entry.IsEmpty()))
        {
            var placement = entry.Place.MetaStateToDto();
            var info = mediator.Dispatch(new AdvertisementQuery.GetAdPlacementInfo(placement));
            // A placement without a daily limit or a schedule is left out, and so is one with a
            // zero counter, which has nothing to reset. With a limit of 3, a counter of 3 is used
            // up, while 2 waits for the renewal.
            if (info is not { DailyLimit: { } limit, RefreshSchedule: { } schedule } || entry.WithAdCounter == 0)
                continue;
            var renewsAt = schedule.CalcNextPeriodStart(serverTime.CurrentServerTimeMs());
            placements.Add(new UsedPlacement(placement, entry.WithAdCounter >= limit, renewsAt));
        }
        return placements;
    }

    readonly record struct UsedPlacement(AdPlace Id, bool IsUsedUp, long RenewsAt);
}
