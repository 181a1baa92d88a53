using Kestro.QuibGF.State.Container;

namespace Pexa.Meta.State;

/// <summary>Reads and changes the pending orders, which are loot that the server has granted and the player hasn't
/// accepted yet.</summary>
public static class PendingOrdersHelper
{
    public static void AddOrder(
        this Player player,
        quibDTO.Order order,
        IRegularlyReceivedOrdersCollection regularlyReceivedOrders
    )
    {
        player.AddNotRegularlyOrder(order);
        regularlyReceivedOrders.Add(order.Id);
    }

    /// <summary>Adds an order. If there is no free slot, it is dropped here, but the server still has it.</summary>
    public static void AddNotRegularlyOrder(this Player player, quibDTO.Order order)
    {
        if (player.PendingOrders.OrdersList.Find(EmptyHelper.IsEmpty) is { } free)
            PlayerConverter.FillOrder(free, order);
        else
            Log.Error("Not found empty space. Change pending order size in player state");
    }

    public static void AddOrders(
        this Player player,
        IEnumerable<quibDTO.Order> orders,
        IRegularlyReceivedOrdersCollection regularlyReceivedOrders
    )
    {
        foreach (var order in SortOrders(orders))
            player.AddOrder(order, regularlyReceivedOrders);
    }

    public static void AddNotRegularlyOrders(this Player player, IEnumerable<quibDTO.Order> orders)
    {
        foreach (var order in SortOrders(orders))
            player.AddNotRegularlyOrder(order);
    }

    public static IEnumerable<quibDTO.Order> SortOrders(IEnumerable<quibDTO.Order> orders) =>
        orders.OrderBy(order => order.Id);

    public static void RemoveOrderById(this Player player, long id)
    {
        if (player.GetPendingOrderById(id) is { } order)
            PlayerConverter.FillEmptyOrder(order);
    }

    public static Order? GetPendingOrderById(this Player player, long id) =>
        player.PendingOrders.OrdersList.Find(order => order.Id == id);

    /// <summary>Returns the orders, starting with the oldest.</summary>
    public static IEnumerable<Order> GetUnacceptedOrders(this Player player) =>
        player.PendingOrders.OrdersList.Where(order => !order.IsEmpty()).ToList().OrderBy(order => order.Id);

    public static IEnumerable<Order> GetUnacceptedOrders(this Player player, AssetsChangeReason source) =>
        player.GetUnacceptedOrders().Where(order => order.Delta.Source == source);

    public static bool HasUnacceptedOrders(this Player player) =>
        player.PendingOrders.OrdersList.Any(order => order.Id > 0);

    public static bool IsInPendingOrder(this Player player, pexaDTO.CustomizationType type, int id) =>
        player.PendingOrders.OrdersList.Any(order =>
            order.Delta.Loot.CustomizationsList.Any(items => items.Type == (int)type && items.IdsList.Contains(id))
        );

    /// <summary>Gives the orders that arrive from now on, but not those that are already waiting.</summary>
    public static IObservable<ItemAt<Order>> PendingOrderAddAsObservable(
        this IReadOnlyStateContainer<Player> stateContainer
    ) =>
        stateContainer.ObserveAdd(
            (state, i) => state.PendingOrders.Orders(i),
            state => state.PendingOrders.OrdersLength,
            order => order.Id <= 0
        );
}
