using Pexa.Server.Dto;

namespace Pexa.Servers;

enum MatchOutcome
{
    Left,
    Out,
    Final,
    Won,
}

/// <summary>What one player has done in the rounds of a match.</summary>
sealed class MatchRecord(string queue, string level, int heroId)
{
    const string KillsCounter = "kills";
    const string KnockoutsCounter = "knockouts";

    public string Queue => queue;
    public string Level => level;
    public int HeroId => heroId;

    /// <summary>By the names that the quest tables use.</summary>
    public Dictionary<string, int> Counters { get; } = [];

    public int Kills => Counters.GetValueOrDefault(KillsCounter);
    public int Knockouts => Counters.GetValueOrDefault(KnockoutsCounter);

    public void Add(PlayerStats round)
    {
        Add(KillsCounter, round.BaseFightCounters?.Kills ?? 0);
        Add(KnockoutsCounter, round.BaseFightCounters?.Knockouts ?? 0);
        Add("hits", round.BaseFightCounters?.Hits ?? 0);
        Add("pickups", round.UniqueCollectedPickups.Count);
        Add("taunts", round.TauntUsageCount);
        Add("emoji", round.EmojiUsageCount);
        Add("rounds", round.IsPassed ? 1 : 0);
    }

    void Add(string counter, int amount) => Counters[counter] = Counters.GetValueOrDefault(counter) + amount;
}
