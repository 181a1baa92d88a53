/*
 * Sets both use counters of the requested ad placements to zero and returns the player's ads.
 * Requested places without an entry are skipped.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class RefreshAd : StateHandler<RefreshAdRequest>
{
    protected override IMessage Handle(MetaCall call, RefreshAdRequest request)
    {
        var ads = call.Player.PlayerAds ??= new PlayerAds();
        foreach (var entry in ads.AdEntries)
            if (request.Place.Contains(entry.Place))
                entry.WithAdCounter = entry.WithCurrencyCounter = 0;
        return ads;
    }
}
