/*
 * Answers with the result of ShopShelves.Refresh for the player, called with all switched off.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class RefreshOffers : StateHandler<RefreshOffersRequest>
{
    protected override IMessage Handle(MetaCall call, RefreshOffersRequest request) =>
        ShopShelves.Refresh(call.Player, all: false);
}
