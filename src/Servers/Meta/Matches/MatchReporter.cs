using Pexa.Common.Player;
using Pexa.Servers.Match;
using Dto = Pexa.Server.Dto;

namespace Pexa.Servers;

/// <summary>Tells the meta server what a match server says of its rounds.</summary>
sealed class MatchReporter(ReportedMatch match) : IMatchListener
{
    public void RoundEnded(int round, bool isLast, IReadOnlyList<PlayerStats> players) =>
        match.Report(
            new Dto.RoundResult
            {
                Round = round,
                Last = isLast,
                PlayerStats = { players.Select(ToDto) },
            }
        );

    public void PlayerLeft(long playerId) => match.Leave(playerId);

    static Dto.PlayerStats ToDto(PlayerStats stats) =>
        new()
        {
            PlayerId = stats.PlayerId,
            IsPassed = stats.IsWinner,
            EmojiUsageCount = stats.EmojiUsageCount,
            TauntUsageCount = stats.TauntUsageCount,
            UniqueCollectedPickups = { stats.UniqueCollectedPickups ?? [] },
            BaseFightCounters = ToDto(stats.BaseFightCounters),
            HandFightCounters = ToDto(stats.HandFightCounters),
            MeleePickupFightCounters = ToDto(stats.MeleePickupFightCounters),
        };

    static Dto.FightCounters ToDto(FightCounters counters) =>
        new()
        {
            Kills = counters.Kills,
            Knockouts = counters.Knockouts,
            Hits = counters.Hits,
        };
}
