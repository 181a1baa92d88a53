/*
 * Give packs loot into an order and queues it in the player's PendingOrders, leaving balances
 * untouched; Accept later finds the order by id, hands its loot to Take and drops it from the
 * queue. Take adds to what the player owns directly and needs no order. Everything here changes
 * the Player in memory only, so saving is up to the caller.
 */
using Google.Protobuf;
using pexaDTO;
using quibDTO;
using Player = pexaDTO.Player;

namespace Pexa.Servers;

/// <summary>What the server gives waits as an order until the player has seen and accepted it.</summary>
static class Orders
{
    public static Order Give(Player player, AssetsChangeReason reason, Loot loot)
    {
        var pending = player.PendingOrders ??= new PendingOrders();
        // The id is the clock's value, raised above the last order's id when needed: with the
        // clock at 1000 and a last id of 1000, the new order gets 1001. With no order waiting, the
        // clock alone decides.
        var order = new Order
        {
            Id = Math.Max(ServerClock.Now.Value, pending.Orders.LastOrDefault()?.Id + 1 ?? 0),
            Delta = new PexaOrder { Source = reason, Loot = loot }.ToByteString(),
        };
        pending.Orders.Add(order);
        return order;
    }

    /// <summary>
    /// Accepting the same id twice throws PendingOrderNotFound the second time, since the first
    /// call removed the order.
    /// </summary>
    public static void Accept(Player player, long id)
    {
        var order =
            player.PendingOrders?.Orders.FirstOrDefault(order => order.Id == id)
            ?? throw new MetaError(quibDTO.RequestErrorCode.PendingOrderNotFound);
        Take(player, PexaOrder.Parser.ParseFrom(order.Delta).Loot ?? new Loot());
        player.PendingOrders.Orders.Remove(order);
    }

    /// <summary>Shards are only counted: which number unlocks a hero is for the rules of the game to say.</summary>
    public static void Take(Player player, Loot loot)
    {
        Purse.Add(player, loot.Currencies);
        // Has to exist before the points are added, because AddPoints uses PlayerProgress without
        // a null check.
        var progress = player.PlayerProgress ??= new PlayerProgress();
        progress.PrestigeTokenPoints += loot.PrestigeTokenPoints;
        foreach (var points in loot.Points)
            AddPoints(player, points);
        // Cards for a hero that the player doesn't own are dropped.
        foreach (var cards in loot.Cards)
            if (player.Heroes.FirstOrDefault(hero => hero.Id == cards.HeroId) is { } hero)
                hero.Cards += cards.Count;
        foreach (var shards in loot.Shards)
        {
            if (player.HeroShards.FirstOrDefault(own => own.HeroId == shards.HeroId) is { } own)
                own.Count += shards.Count;
            else
                player.HeroShards.Add(shards.Clone());
        }
        var items = (player.PlayerCustomization ??= new PlayerCustomization()).AllCustomizations;
        foreach (var found in loot.Customizations)
        {
            // Except leaves out ids already owned and also repeats within the loot.
            if (items.FirstOrDefault(own => own.Type == found.Type) is { } own)
                own.Ids.Add(found.Ids.Except(own.Ids).ToArray());
            else
                items.Add(found.Clone());
        }
    }

    static void AddPoints(Player player, RoadmapPoints points)
    {
        switch ((RoadmapType)points.Type)
        {
            case RoadmapType.RmStyle:
                player.PlayerProgress.StylePoints += points.Amount;
                break;
            case RoadmapType.RmStory:
                (player.PlayerProgress.Story ??= new RoadmapEntry()).Points += points.Amount;
                break;
            case RoadmapType.RmFandraPass:
                (player.FandraPassSeason ??= new FandraPassPlayerSeason()).Points += points.Amount;
                break;
        }
    }
}
