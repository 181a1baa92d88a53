using Kestro.Networking;
using Pexa.Meta.Network;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.PresentationModels;

/// <summary>Asks the server to begin a new day for ad places: at once for those that are used up, since their uses may be yesterday's,
/// and when a day ends for all that have been used.</summary>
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
        var usedUp = changes.Select(_ => UsedPlaces().Where(place => place.IsUsedUp).ToList());
        var ofLastDay = changes.Select(_ => WhenFirstRenews(UsedPlaces())).Switch();
        disposable.Add(usedUp.Merge(ofLastDay).Where(places => places.Count > 0).SelectMany(Refresh).Subscribe());
    }

    IObservable<Unit> Refresh(List<UsedPlace> places) =>
        mediator.Dispatch(new AdvertisementCommand.RefreshAdsDailyTime([.. places.Select(used => used.Place)]));

    IObservable<List<UsedPlace>> WhenFirstRenews(List<UsedPlace> places) =>
        places.Count == 0
            ? Observable.Empty<List<UsedPlace>>()
            : timers.CallDelegateAtAsObservable(places.Min(place => place.RenewsAt)).Select(_ => places);

    List<UsedPlace> UsedPlaces()
    {
        var places = new List<UsedPlace>();
        foreach (var entry in state.State.PlayerAds.AdEntriesList.Where(entry => !entry.IsEmpty()))
        {
            var place = entry.Place.MetaStateToDto();
            var info = mediator.Dispatch(new AdvertisementQuery.GetAdPlacementInfo(place));
            if (info is not { DailyLimit: { } limit, RefreshSchedule: { } schedule } || entry.WithAdCounter == 0)
                continue;
            var renewsAt = schedule.CalcNextPeriodStart(serverTime.CurrentServerTimeMs());
            places.Add(new UsedPlace(place, entry.WithAdCounter >= limit, renewsAt));
        }
        return places;
    }

    readonly record struct UsedPlace(AdPlace Place, bool IsUsedUp, long RenewsAt);
}
