using Newtonsoft.Json;
using Pexa.Server.Dto;

namespace Pexa.Servers;

/// <summary>How a match ended for one player.</summary>
enum MatchOutcome
{
    /// <summary>The player left before they had finished a round.</summary>
    Left,

    /// <summary>The player was eliminated before the last round.</summary>
    Out,

    /// <summary>The player lost the last round.</summary>
    Final,
    Won,
}

/// <summary>What one player has done in the rounds of a match, since its start or since they came back to it.</summary>
/// <param name="paid">The outcome that the player was paid for when they left earlier.</param>
sealed class MatchRecord(string queue, string level, int heroId, MatchOutcome paid = MatchOutcome.Left)
{
    const string KillsCounter = "kills";
    const string KnockoutsCounter = "knockouts";
    const string HitsCounter = "hits";

    public string Queue => queue;
    public string Level => level;
    public int HeroId => heroId;
    public MatchOutcome Paid => paid;

    /// <summary>Amounts by counter, named as in the quest tables.</summary>
    public Dictionary<string, int> Counters { get; } = [];

    /// <summary>Whether the player has finished at least one round.</summary>
    [JsonIgnore]
    public bool HasPlayed => Counters.Count > 0;

    /// <summary>Returns an empty record for a player who has left with this outcome and may come back.</summary>
    public MatchRecord ForComeback(MatchOutcome outcome) =>
        new(queue, level, heroId, outcome == MatchOutcome.Left ? paid : outcome);

    [JsonIgnore]
    public int Kills => Counters.GetValueOrDefault(KillsCounter);

    [JsonIgnore]
    public int Knockouts => Counters.GetValueOrDefault(KnockoutsCounter);

    public void Add(PlayerStats round)
    {
        Add("", round.BaseFightCounters);
        Add(":hand", round.HandFightCounters);
        Add(":melee", round.MeleePickupFightCounters);
        Add(":hazard", round.EnvironmentFightCounters);
        Add(":flying", round.FlyAttacksFightCounters);
        Add(":multi", round.MultipleFightCounters);
        Add(":multi:hand", round.MultipleWithHandsFightCounters);
        Add(":multi:melee", round.MultipleWithMeleePickupFightCounters);
        Add(KillsCounter, round.KillsByPickup);
        Add(KnockoutsCounter, round.KnockoutsByPickup);
        Add(HitsCounter, round.HitsByPickup);
        Add($"{KillsCounter}:multi", round.MultiKillsByPickup);
        Add($"{KnockoutsCounter}:multi", round.MultiKnockoutsByPickup);
        Add($"{HitsCounter}:multi", round.MultiHitsByPickup);
        Add($"{KillsCounter}:mega", round.MegaKnockoutKills);
        Add($"{KnockoutsCounter}:mega", round.MegaKnockouts);
        Add("ziplines", round.ZiplinesUsageCount);
        Add("pullUps", round.PullUpsUsageCount);
        Add("shots", round.RangedWeaponUsageCount);
        Add("secondsLeft", (int)round.TimeRemainingBeforePassed);
        Add("pickups", round.UniqueCollectedPickups.Count);
        Add("taunts", round.TauntUsageCount);
        Add("emoji", round.EmojiUsageCount);
        Add("rounds", round.IsPassed ? 1 : 0);
    }

    void Add(string kind, FightCounters? counters)
    {
        Add(KillsCounter + kind, counters?.Kills ?? 0);
        Add(KnockoutsCounter + kind, counters?.Knockouts ?? 0);
        Add(HitsCounter + kind, counters?.Hits ?? 0);
    }

    void Add(string counter, IEnumerable<PickupCounter> byPickup)
    {
        foreach (var count in byPickup)
            Add($"{counter}:{count.PickupId}", count.Counter);
    }

    void Add(string counter, int amount) => Counters[counter] = Counters.GetValueOrDefault(counter) + amount;
}
