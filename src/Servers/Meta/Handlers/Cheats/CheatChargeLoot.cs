/*
 * Creates an order for the loot if Pending is set, otherwise adds the loot at once. Missing loot
 * counts as empty.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatChargeLoot : CheatHandler<CheatChargeLootRequest>
{
    protected override IMessage Handle(MetaCall call, CheatChargeLootRequest request)
    {
        var loot = request.Loot ?? new Loot();
        if (request.Pending)
            Orders.Create(call, request.Reason, loot);
        else
            Orders.AddLoot(call, loot);
        return call.Player;
    }
}
