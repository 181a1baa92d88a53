/*
 * Passes the requested places that are also offered to AdPlaces.ResetDue; the others are ignored
 * without an error.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class RefreshAd : MetaHandler<RefreshAdRequest>
{
    protected override IMessage Handle(MetaCall call, RefreshAdRequest request)
    {
        AdPlaces.ResetDue(call, request.Place.Intersect(AdPlaces.Offered(call)));
        return call.Player.PlayerAds;
    }
}
