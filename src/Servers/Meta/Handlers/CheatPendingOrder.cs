/*
 * Gives the player test orders, each with 100 of currency type 1, and answers with the pending
 * orders.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatPendingOrder : StateHandler<Int32Value>
{
    protected override IMessage Handle(MetaCall call, Int32Value request)
    {
        // At most 12 orders are given: 50 gives 12, and zero or a negative number gives none.
        for (var i = 0; i < Math.Min(request.Value, 12); i++)
            Orders.Give(
                call.Player,
                AssetsChangeReason.Cheat,
                new Loot
                {
                    Currencies =
                    {
                        new Currency { Type = 1, Amount = 100 },
                    },
                }
            );
        return call.Player.PendingOrders;
    }
}
