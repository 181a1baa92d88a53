/*
 * Listens for the server's event about new pending orders and stores them through AddOrder, marked
 * as not regular. An event without that payload is ignored.
 */
using Kestro.Networking;

namespace Pexa.Meta.Operations;

public sealed class OrderAppearedEventHandler(INetworkEventsBroadcaster<MSP.Event> events, IMediator mediator)
    : EventHandler(events, MSP.Event.PENDING_ORDERS_APPEARED)
{
    protected override void OnEvent(NetworkEvent e)
    {
        if (e.getExtensible<quibDTO.PendingOrdersAppeared>() is not { } appeared)
            return;
        mediator.Dispatch(new AccountCommand.AddOrder(appeared.NewOrders, Regularly: false));
        base.OnEvent(e);
    }
}
