using Kestro.Networking;
using Pexa.Meta.Network;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.PresentationModels;

/// <summary>Asks the server to begin a new day for the ad places that are used up: on connecting, and when their period ends.</summary>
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
        // The period may have ended while the game was closed; only the server knows.
        var onConnecting = Observable.Return(UsedUpPlaces()).Where(places => places.Count > 0);
        var onPeriodEnd = state
            .Observe(player => player.PlayerAds)
            .Select(_ => WhenFirstRenews(UsedUpPlaces()))
            .Switch();
        var answers = onConnecting
            .Merge(onPeriodEnd)
            .SelectMany(places => mediator.Dispatch(new AdvertisementCommand.RefreshAdsDailyTime([.. places.Keys])));
        disposable.Add(answers.Subscribe());
    }

    IObservable<Dictionary<AdPlace, long>> WhenFirstRenews(Dictionary<AdPlace, long> places) =>
        places.Count == 0
            ? Observable.Empty<Dictionary<AdPlace, long>>()
            : timers.CallDelegateAtAsObservable(places.Values.Min()).Select(_ => places);

    /// <summary>With the time at which the next period of each begins.</summary>
    Dictionary<AdPlace, long> UsedUpPlaces()
    {
        Dictionary<AdPlace, long> places = [];
        foreach (var entry in state.State.PlayerAds.AdEntriesList.Where(entry => !entry.IsEmpty()))
        {
            var place = entry.Place.MetaStateToDto();
            var info = mediator.Dispatch(new AdvertisementQuery.GetAdPlacementInfo(place));
            if (info.RefreshSchedule is { } schedule && entry.WithAdCounter >= info.DailyLimit)
                places[place] = schedule.CalcNextPeriodStart(serverTime.CurrentServerTimeMs());
        }
        return places;
    }
}
