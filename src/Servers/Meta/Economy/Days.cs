using pexaDTO;
using Timestamp = Kestro.Networking.Proto.Timestamp;

namespace Pexa.Servers;

/// <summary>Resets what a player gets anew each day. A new day only begins in an answer that contains everything it
/// changes, and only after the offline requests of the old day have been replayed.</summary>
static class Days
{
    /// <summary>Whether a refresh is due. A time later than the start of the next day was set while the machine's clock
    /// was wrong; it counts as due, because waiting for it could take years.</summary>
    public static bool IsDue(MetaCall call, Timestamp? refreshTime) =>
        refreshTime == null || refreshTime.Value <= call.DueTime || refreshTime.Value > call.Calendar.NextDay;

    public static Timestamp Next(MetaCall call) => new() { Value = call.Calendar.NextDay };

    /// <summary>Refreshes everything that is due. Only used for answers that contain the whole player.</summary>
    public static void Start(MetaCall call)
    {
        Seasons.StartDay(call);
        Quests.StartDay(call, out _);
        ShopShelves.Refresh(call, all: false);
        Promos.Refresh(call);
        Banners.Refresh(call);
        AdPlaces.ResetDue(call, AdPlaces.Offered(call));
        if (IsDue(call, call.Player.PlayerProgress.PrestigeTokenClaimedNextRefreshTime))
            ResetTokenBar(call);
    }

    public static void ResetTokenBar(MetaCall call)
    {
        call.Player.PlayerProgress.PrestigeTokensClaimed = 0;
        call.Player.PlayerProgress.PrestigeTokenClaimedNextRefreshTime = Next(call);
    }
}
