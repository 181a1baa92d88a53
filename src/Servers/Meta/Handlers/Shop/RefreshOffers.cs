/*
 * Refreshes the shelves and then the promos before returning the shop, so the answer reflects both
 * steps.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class RefreshOffers : MetaHandler<RefreshOffersRequest>
{
    protected override IMessage Handle(MetaCall call, RefreshOffersRequest request)
    {
        ShopShelves.Refresh(call, all: false);
        Promos.Refresh(call);
        return call.Player.Shop;
    }
}
