using Google.Protobuf;

namespace Pexa.Servers.Handlers;

sealed class CheatRefreshShop : CheatHandler<pexaDTO.CheatRefreshShop>
{
    protected override IMessage Handle(MetaCall call, pexaDTO.CheatRefreshShop request)
    {
        ShopShelves.Refresh(call, all: true);
        return call.Player.Shop;
    }
}
