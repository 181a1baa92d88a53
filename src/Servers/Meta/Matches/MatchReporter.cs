/*
 * Translates what a match server tells its listener into calls on the ReportedMatch that keeps the
 * players' records. Matchmaker creates one instance for each planned match, after it has
 * registered that match. Entering and leaving are passed straight through, while a finished round
 * is first converted to a DTO, with one entry per player and nested counters for fights and
 * pickups. No state is kept here except the match itself, which takes the server's lock in each of
 * these calls.
 */
using Engine.Netcode;
using Pexa.Common.Player;
using Pexa.Servers.Match;
using Dto = Pexa.Server.Dto;

namespace Pexa.Servers;

/// <summary>Passes the statistics that a match server gives for its rounds on to the meta server.</summary>
sealed class MatchReporter(ReportedMatch match) : IMatchListener
{
    /// <summary>
    /// Only a player's first entry has an effect. On a level with a time limit for counting as
    /// played, it starts the timer for that.
    /// </summary>
    public void PlayerEntered(long playerId) => match.Enter(playerId);

    /// <summary>
    /// The match pays from this result, so isLast and each player's IsWinner decide the outcome. A
    /// winner of round 1 of 3 stays in the match, a loser there is out, and a winner of the last
    /// round has won. Players whom the match doesn't know, such as bots, are converted too, but the
    /// match skips them.
    /// </summary>
    public void RoundEnded(
        int round,
        bool isLast,
        IReadOnlyList<PlayerStats> players,
        Dto.CoreAnalyticsData? analytics
    ) =>
        match.Report(
            new Dto.RoundResult
            {
                Round = round,
                Last = isLast,
                PlayerStats = { players.Select(ToDto) },
                CoreAnalytics = analytics,
            }
        );

    /// <summary>
    /// Does nothing for a player whose match has already ended through a reported round, so nobody
    /// is paid twice.
    /// </summary>
    public void PlayerLeft(long playerId) => match.Leave(playerId);

    /// <summary>
    /// IsWinner becomes IsPassed, which before the last round only means that the player has
    /// qualified. The argument types choose among the ToDto overloads. Members set with braces are
    /// added to lists that the new message already has, so a missing pickup list is replaced by an
    /// empty one.
    /// </summary>
    static Dto.PlayerStats ToDto(PlayerStats stats) =>
        new()
        {
            PlayerId = stats.PlayerId,
            IsPassed = stats.IsWinner,
            Place = stats.Place,
            EmojiUsageCount = stats.EmojiUsageCount,
            TauntUsageCount = stats.TauntUsageCount,
            TimeRemainingBeforePassed = stats.TimeRemainingBeforePassed,
            ZiplinesUsageCount = stats.ZiplinesUsageCount,
            PullUpsUsageCount = stats.PullUpsUsageCount,
            MegaKnockouts = stats.MegaKnockouts,
            MegaKnockoutKills = stats.MegaKnockoutKills,
            RangedWeaponUsageCount = stats.RangedWeaponUsageCount,
            UniqueCollectedPickups = { stats.UniqueCollectedPickups ?? [] },
            BaseFightCounters = ToDto(stats.BaseFightCounters),
            HandFightCounters = ToDto(stats.HandFightCounters),
            MeleePickupFightCounters = ToDto(stats.MeleePickupFightCounters),
            EnvironmentFightCounters = ToDto(stats.EnvironmentFightCounters),
            FlyAttacksFightCounters = ToDto(stats.FlyAttacksFightCounters),
            KillsByPickup = { ToDto(stats.KillsByPickup) },
            KnockoutsByPickup = { ToDto(stats.KnockoutsByPickup) },
            HitsByPickup = { ToDto(stats.HitsByPickup) },
            MultipleFightCounters = ToDto(stats.MultipleKills, stats.MultipleKnockouts, stats.MultipleHits),
            MultipleWithMeleePickupFightCounters = ToDto(
                stats.MultipleKillsWithMeleePickup,
                stats.MultipleKnockoutsWithMeleePickup,
                stats.MultipleHitsWithMeleePickup
            ),
            MultipleWithHandsFightCounters = ToDto(
                stats.MultipleKillsWithHands,
                stats.MultipleKnockoutsWithHands,
                stats.MultipleHitsWithHands
            ),
            MultiKillsByPickup = { ToDto(stats.MultiKillsByPickup) },
            MultiKnockoutsByPickup = { ToDto(stats.MultiKnockoutsByPickup) },
            MultiHitsByPickup = { ToDto(stats.MultiHitsByPickup) },
        };

    /// <summary>Converts counts by toy. Id 0 is left out, because it counts the hits of hazards.</summary>
    static IEnumerable<Dto.PickupCounter> ToDto(Dictionary<int, int>? counts) =>
        from count in counts ?? []
        where count.Key != 0
        select new Dto.PickupCounter { PickupId = count.Key, Counter = count.Value };

    /// <summary>
    /// Counts distinct ticks, so entries that share a tick count once: knockouts at ticks 100, 100
    /// and 250 give 2. A set that is null gives 0.
    /// </summary>
    static Dto.FightCounters ToDto(
        HashSet<NetworkTick>? kills,
        HashSet<NetworkTick>? knockouts,
        HashSet<NetworkTick>? hits
    ) =>
        new()
        {
            Kills = kills?.Count ?? 0,
            Knockouts = knockouts?.Count ?? 0,
            Hits = hits?.Count ?? 0,
        };

    static Dto.FightCounters ToDto(FightCounters counters) =>
        new()
        {
            Kills = counters.Kills,
            Knockouts = counters.Knockouts,
            Hits = counters.Hits,
        };
}
