/*
 * Refreshes the shop with all set, so that sections that aren't due are included.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatRefreshShop : StateHandler<pexaDTO.CheatRefreshShop>
{
    protected override IMessage Handle(MetaCall call, pexaDTO.CheatRefreshShop request) =>
        ShopShelves.Refresh(call.Player, all: true);
}
