/*
 * Gives the requested loot through Orders.Give if Pending is set, otherwise through Orders.Take,
 * and answers with the whole player.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatChargeLoot : StateHandler<CheatChargeLootRequest>
{
    protected override IMessage Handle(MetaCall call, CheatChargeLootRequest request)
    {
        if (request.Pending)
            Orders.Give(call.Player, request.Reason, request.Loot);
        else
            Orders.Take(call.Player, request.Loot);
        return call.Player;
    }
}
