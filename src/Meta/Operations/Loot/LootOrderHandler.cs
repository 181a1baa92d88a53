using Pexa.Meta.Models;

namespace Pexa.Meta.Operations;

public interface IOrderHandler
{
    /// <summary>Gives the content of an order to a clone of the player's state.</summary>
    void Handle(Player state, Order order);
}

/// <summary>Gives the loot of an order without queuing it for the reward screens, because orders are shown before they
/// are accepted.</summary>
public sealed class LootOrderHandler(IMediator mediator) : IOrderHandler
{
    public void Handle(Player state, Order order) =>
        mediator.Dispatch(
            new AccountCommand.GiveLoot(state, order.Delta.Loot.ToDto(), LootStorageType.None, order.Delta.Source)
        );
}
