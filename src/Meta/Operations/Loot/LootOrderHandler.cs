using Pexa.Meta.Models;

namespace Pexa.Meta.Operations;

public interface IOrderHandler
{
    /// <summary>Gives what the order holds to a clone of the player.</summary>
    void Handle(Player state, Order order);
}

/// <summary>An order is shown before it is accepted, so its loot does not queue for the reward screens again.</summary>
public sealed class LootOrderHandler(IMediator mediator) : IOrderHandler
{
    public void Handle(Player state, Order order) =>
        mediator.Dispatch(
            new AccountCommand.GiveLoot(state, order.Delta.Loot.ToDto(), LootStorageType.None, order.Delta.Source)
        );
}
