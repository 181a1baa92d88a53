using Google.Protobuf;
using pexaDTO;
using Order = quibDTO.Order;

namespace Pexa.Servers;

/// <summary>Creates and accepts orders, by which the server gives loot to a player. An order is pending until the
/// player has seen and accepted it.</summary>
static class Orders
{
    /// <summary>Greatest number of orders that the client can hold. Further orders wait in the server's notes on the
    /// player.</summary>
    const int MaxPending = 12;

    sealed record Conversion(Loot Loot);

    /// <summary>Creates an order that contains this loot.</summary>
    public static Order Create(MetaCall call, AssetsChangeReason reason, Loot loot)
    {
        var order = new Order
        {
            // The id is at least the current time, so that it can't repeat an id of an erased player on the same
            // device.
            Id = call.Notes.LastOrderId =
                Math.Max(call.Notes.LastOrderId + 1, call.Now),
            Delta = new PexaOrder { Source = reason, Loot = loot }.ToByteString(),
        };
        var pending = call.Player.PendingOrders.Orders;
        if (pending.Count < MaxPending)
            pending.Add(order);
        else
            call.Notes.WaitingOrders.Add(order.ToByteArray());
        return order;
    }

    /// <summary>Moves waiting orders to the pending ones as far as there is room, and returns those that were
    /// moved.</summary>
    public static List<Order> MoveWaitingToPending(MetaCall call)
    {
        var pending = call.Player.PendingOrders.Orders;
        var moved = call.Notes.WaitingOrders.Take(MaxPending - pending.Count).Select(Order.Parser.ParseFrom).ToList();
        call.Notes.WaitingOrders.RemoveRange(0, moved.Count);
        pending.Add(moved);
        return moved;
    }

    public static void Accept(MetaCall call, long id)
    {
        var pending = call.Player.PendingOrders.Orders;
        var order =
            pending.FirstOrDefault(order => order.Id == id)
            ?? throw new MetaError(quibDTO.RequestErrorCode.PendingOrderNotFound);
        var loot = LootOf(order);
        AddLoot(call, loot);
        foreach (var upgrade in loot.HeroesToUpgrade)
            call.Notes.PaidLevels[upgrade.HeroId] = upgrade.Level;
        pending.Remove(order);
    }

    public static IEnumerable<Loot> PendingLoot(Player player) => player.PendingOrders.Orders.Select(LootOf);

    static Loot LootOf(Order order) => PexaOrder.Parser.ParseFrom(order.Delta).Loot ?? new Loot();

    /// <summary>Adds loot to the player at once. This must do exactly what the client's <c>GiveLoot</c> does, in the
    /// same order.</summary>
    public static void AddLoot(MetaCall call, Loot given)
    {
        var player = call.Player;
        var loot = call
            .Rules.Call<Conversion>("getConversionLoot", new { loot = given, playerProgress = call.Progress })
            .Loot;
        int PointsOf(RoadmapType track) => loot.Points.FirstOrDefault(points => points.Type == (int)track)?.Amount ?? 0;

        player.PlayerProgress.StylePoints += PointsOf(RoadmapType.RmStyle);
        player.PlayerProgress.PrestigeTokenPoints += loot.PrestigeTokenPoints;
        Wallet.Add(player, loot.Currencies);
        Seasons.AddPoints(call, PointsOf(RoadmapType.RmFandraPass));
        AddStoryPoints(call, PointsOf(RoadmapType.RmStory));
        foreach (var shards in loot.Shards)
            Heroes.AddShards(call, shards);
        foreach (var cards in loot.Cards)
            Heroes.Find(player, cards.HeroId)?.Cards += cards.Count;
        foreach (var kind in loot.Customizations)
        foreach (var id in kind.Ids)
            Wardrobe.Add(player, (CustomizationType)kind.Type, id);
    }

    static void AddStoryPoints(MetaCall call, int points)
    {
        if (points == 0)
            return;
        var story = call.Player.PlayerProgress.Story;
        story.Points += points;
        story.Level = call.Rules.Call<int>("getCurrentStoryChapter", story.Points);
    }
}
