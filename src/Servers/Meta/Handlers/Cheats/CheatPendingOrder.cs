/*
 * Creates orders with the test loot from the rules, and answers with the pending orders.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatPendingOrder : CheatHandler<Int32Value>
{
    const int MaxOrders = 100;

    protected override IMessage Handle(MetaCall call, Int32Value request)
    {
        var loot = call.Rules.Call<Loot>("testOrderLoot");
        // A request for 250 gives 100 orders, and zero or a negative number gives none.
        for (var i = 0; i < Math.Min(request.Value, MaxOrders); i++)
            Orders.Create(call, AssetsChangeReason.Cheat, loot);
        return call.Player.PendingOrders;
    }
}
