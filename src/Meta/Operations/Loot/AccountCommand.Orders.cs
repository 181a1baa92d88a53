/*
 * Stores the orders that the player receives and turns an accepted order into its loot. AddOrder
 * changes the player's state at once. AcceptOrder goes through the offline queue: it is validated,
 * described as a server request and applied to a new state. The loot itself is given by the
 * IOrderHandler.
 */
namespace Pexa.Meta.Operations;

public static partial class AccountCommand
{
    /// <param name="Regularly">Whether the orders are the answer to an action of the player.</param>
    public sealed record AddOrder(IEnumerable<quibDTO.Order> Orders, bool Regularly) : ICommand
    {
        public sealed class Handler(PlayerState playerState, IRegularlyReceivedOrdersCollection regularlyReceivedOrders)
            : CommandHandler<AddOrder, Unit>
        {
            public override Unit Handle(AddOrder request)
            {
                playerState.Change(player =>
                {
                    // Only orders that answer an action of the player are also handed the
                    // regularlyReceivedOrders collection. Orders that the server announces by an
                    // event take the other path.
                    if (request.Regularly)
                        player.AddOrders(request.Orders, regularlyReceivedOrders);
                    else
                        player.AddNotRegularlyOrders(request.Orders);
                });
                return Unit.Default;
            }
        }
    }

    /// <summary>Accepts an order, which replaces it by its loot. Both changes are published together.</summary>
    public sealed record AcceptOrder(long OrderId) : IQueuedCommand
    {
        public sealed class Handler(
            INetworkConnectionRequestState requests,
            PlayerState playerState,
            IOfflineModificationCommitter committer,
            IOrderHandler orderHandler
        ) : OfflineQueuedCommandHandler<AcceptOrder>(requests, playerState, committer)
        {
            /// <summary>
            /// HandleResponse relies on this check, because it reads the order without testing for
            /// null. An id of zero or below is refused before the lookup.
            /// </summary>
            protected override ValidationResult Validate(AcceptOrder request, Player state) =>
                Require.That(
                    request.OrderId > 0 && state.GetPendingOrderById(request.OrderId) != null,
                    $"Pending order with id {request.OrderId} not found"
                );

            protected override void HandleResponse(AcceptOrder request, Player newState)
            {
                // The loot has to be given before the order is removed, since the order is read
                // from this same state. After the removal the lookup would find nothing and Value
                // would throw.
                orderHandler.Handle(newState, newState.GetPendingOrderById(request.OrderId)!.Value);
                newState.RemoveOrderById(request.OrderId);
            }

            /// <summary>
            /// The request carries only the id, so the server has to know the content of the order
            /// itself.
            /// </summary>
            protected override MSP.Request GetOfflineRequest(AcceptOrder request, Player state, out IMessage message)
            {
                message = new quibDTO.AcceptOrderRequest { Id = request.OrderId };
                return MSP.Request.ACCEPT_PENDING_ORDER;
            }
        }
    }
}
