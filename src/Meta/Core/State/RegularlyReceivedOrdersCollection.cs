namespace Pexa.Meta.State;

/// <summary>The ids of the orders that were received in this run as the answer to an action of the player.</summary>
public interface IRegularlyReceivedOrdersCollection
{
    void Add(long orderId);
    bool IsRegularlyReceived(long orderId);
    void Remove(long orderId);
}

public sealed class RegularlyReceivedOrdersCollection : IRegularlyReceivedOrdersCollection
{
    readonly HashSet<long> _regularlyReceivedOrders = [];

    public void Add(long orderId) => _regularlyReceivedOrders.Add(orderId);

    public bool IsRegularlyReceived(long orderId) => _regularlyReceivedOrders.Contains(orderId);

    public void Remove(long orderId) => _regularlyReceivedOrders.Remove(orderId);
}
