/*
 * Passes the requested order id to Orders.Accept for the session's player, and answers with no
 * message.
 */
using Google.Protobuf;
using quibDTO;

namespace Pexa.Servers.Handlers;

sealed class AcceptPendingOrder : MetaHandler<AcceptOrderRequest>
{
    protected override IMessage? Handle(MetaCall call, AcceptOrderRequest request)
    {
        Orders.Accept(call.Player, request.Id);
        return null;
    }
}
