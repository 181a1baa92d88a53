using Newtonsoft.Json;
using pexaDTO;

namespace Pexa.Servers;

sealed record StoredPlayer(Player Player, PlayerNotes Notes)
{
    public StoredPlayer Copy() => new(Player.Clone(), PlayerNotes.Parse(Notes.ToJson()));

    /// <summary>Whether this one was played later. One without a match counts as older: it was made only because the other could not be
    /// found.</summary>
    public bool IsNewerThan(StoredPlayer other) =>
        HasPlayed == other.HasPlayed ? Notes.QuestDay > (other.Notes.QuestDay ?? 0) : HasPlayed;

    bool HasPlayed => Player.BattleData.NumberOfGames > 0;
}

/// <summary>What the server remembers of a player and the client is never sent.</summary>
sealed class PlayerNotes
{
    public SocialProfileStatistic Statistics { get; set; } = new();
    public string? Platform { get; set; }

    public HashSet<string> UsedCodes { get; init; } = [];
    public HashSet<int> BoughtPromos { get; init; } = [];

    /// <summary>Promos that a tester has added, each with its end.</summary>
    public Dictionary<int, long?> ExtraPromos { get; init; } = [];

    public int GachaSeed { get; set; }

    public int? QuestDay { get; set; }

    /// <summary>How often new quests were dealt on that day.</summary>
    public int QuestDeal { get; set; }

    /// <summary>New deals that an ad has paid for and the client has not yet fetched.</summary>
    public int PaidQuestDeals { get; set; }

    /// <summary>By their in-app, the subscriptions that have days left to pay.</summary>
    public Dictionary<int, SubscriptionDays> Subscriptions { get; init; } = [];

    /// <summary>The last day on which subscriptions paid out, in notes from before each had days of its own.</summary>
    public int? SubscriptionDay { get; set; }

    public long LastOrderId { get; set; }

    /// <summary>Orders beyond those that the client has room for, as their bytes.</summary>
    public List<byte[]> WaitingOrders { get; init; } = [];

    public static PlayerNotes Parse(string json) => JsonConvert.DeserializeObject<PlayerNotes>(json)!;

    public string ToJson() => JsonConvert.SerializeObject(this);
}

/// <param name="Left">How many days are still to be paid.</param>
/// <param name="PaidOn">The day on which the last one was paid.</param>
sealed record SubscriptionDays(int Left, int PaidOn);
