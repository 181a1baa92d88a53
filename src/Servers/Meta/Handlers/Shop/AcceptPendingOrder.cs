/*
 * Passes the requested order id to Orders.Accept for this call, and answers without a body.
 */
using Google.Protobuf;

namespace Pexa.Servers.Handlers;

sealed class AcceptPendingOrder : MetaHandler<quibDTO.AcceptOrderRequest>
{
    protected override IMessage? Handle(MetaCall call, quibDTO.AcceptOrderRequest request)
    {
        Orders.Accept(call, request.Id);
        return null;
    }
}
