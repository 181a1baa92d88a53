using pexaDTO;

namespace Pexa.Servers;

static class AdPlaces
{
    public static AdPlace[] Offered(MetaCall call) => call.Rules.Call<AdPlace[]>("getAvailableAdPlacements");

    public static PlayerAdEntry EntryOf(Player player, AdPlace place) =>
        player.PlayerAds.AdEntries.FindOrAdd(entry => entry.Place == place, () => new PlayerAdEntry { Place = place });

    /// <summary>Resets the view counters of the ad placements whose refresh time has come. Clients ask for this as soon
    /// as a limit is reached, so nothing else may reset a counter.</summary>
    public static void ResetDue(MetaCall call, IEnumerable<AdPlace> places)
    {
        foreach (var entry in places.Select(place => EntryOf(call.Player, place)))
        {
            if (!Days.IsDue(call, entry.NextRefreshTime))
                continue;
            entry.WithAdCounter = 0;
            entry.WithCurrencyCounter = 0;
            entry.NextRefreshTime = Days.Next(call);
        }
    }
}
