using Newtonsoft.Json;
using pexaDTO;

namespace Pexa.Servers;

sealed record StoredPlayer(Player Player, PlayerNotes Notes)
{
    public StoredPlayer Copy() => new(Player.Clone(), PlayerNotes.Parse(Notes.ToJson()));
}

/// <summary>What the server remembers of a player but never sends to the client.</summary>
sealed class PlayerNotes
{
    public SocialProfileStatistic Statistics { get; set; } = new();
    public string? Platform { get; set; }

    public HashSet<string> UsedCodes { get; init; } = [];
    public HashSet<int> BoughtPromos { get; init; } = [];

    /// <summary>Promos that a tester has added, with the time at which each ends; null if it doesn't end.</summary>
    public Dictionary<int, long?> ExtraPromos { get; init; } = [];

    public int GachaSeed { get; set; }

    /// <summary>The day for which quests were last dealt.</summary>
    public int? QuestDay { get; set; }

    /// <summary>Index of the current set of daily quests within <see cref="QuestDay"/>.</summary>
    public int QuestDeal { get; set; }

    /// <summary>Number of further sets of quests that the player has paid for with an ad and not yet
    /// received.</summary>
    public int PaidQuestDeals { get; set; }

    /// <summary>The subscriptions that still have days to be paid, by the id of their product.</summary>
    public Dictionary<int, SubscriptionDays> Subscriptions { get; init; } = [];

    /// <summary>The seasons of the pass that the player has left, as serialized messages by their id.</summary>
    public Dictionary<int, byte[]> LeftSeasons { get; init; } = [];

    /// <summary>The match that the player is in, with the rounds that they have played; null before the end of the
    /// first round, and once the match is paid.</summary>
    public MatchRecord? UnpaidMatch { get; set; }

    public long LastOrderId { get; set; }

    /// <summary>The levels to which accepted orders raise heroes, by the hero's id, until the client has asked for the
    /// level-up.</summary>
    public Dictionary<int, int> PaidLevels { get; init; } = [];

    /// <summary>Serialized orders for which the client has no room yet.</summary>
    public List<byte[]> WaitingOrders { get; init; } = [];

    public static PlayerNotes Parse(string json) => JsonConvert.DeserializeObject<PlayerNotes>(json)!;

    public string ToJson() => JsonConvert.SerializeObject(this);
}

/// <summary>The days of a subscription.</summary>
/// <param name="Left">Number of days that are still to be paid.</param>
/// <param name="PaidOn">The last day that was paid.</param>
sealed record SubscriptionDays(int Left, int PaidOn);
