/*
 * Settles the deaths of the current tick by creating AddScoreRequests, which ScoreManagementSystem
 * applies afterwards. ScoreExtension.IsKill decides from the last hit who caused the death. The
 * victim is penalized in either case, while the attacker earns points by item only if the hit was
 * recent and its own points didn't already include the kill.
 */
namespace Pexa.Common.Score;

/// <summary>Gives points to players who killed a character in this tick, and a penalty to the victims.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedFixedStepGroup>]
[After<CharacterLocomotionSystem>]
[Before<ScoreManagementSystem>]
public sealed class KillScoreSystem : SystemBase
{
    Query _victims = null!;

    protected override void OnCreate()
    {
        Require<IsDead>();
        Require<NetworkTime>();
        Require<KillScoreSettings>();
        Require<TickRate>();
        Require<AddedKillScoreByItem>();
        Require<LethalHitScoreTable>();
        _victims = Query().All<IsDead, HitReactionComponent, HitmarkHolder>().All<Identity, PlayerLink>();
    }

    protected override void OnUpdate()
    {
        var settings = World.Singleton<KillScoreSettings>();
        var lethal = World.Singleton<LethalHitScoreTable>();
        var byItem = World.Singleton<AddedKillScoreByItem>();
        var tickRate = World.Singleton<TickRate>().SimulationTickRate;
        var now = World.Singleton<NetworkTime>().ServerTick;
        using var commands = World.NewCommands();
        foreach (var row in _victims)
        {
            // A character that still has IsDead in later ticks must not be counted again.
            if (row.Get<IsDead>().DeathTime != now)
                continue;
            var victim = row.Get<PlayerLink>().PlayerEntity;
            ref readonly var reaction = ref row.Get<HitReactionComponent>();
            // IsKill returns true for any known hitter, however old the hit, so isSuicide must be
            // checked as well. If the timeout comes to 300 ticks, a hit 300 ticks ago still counts
            // as a kill, and one 301 ticks ago as suicide. Without a valid hit, isKill is false
            // and isSuicide true.
            var isKill = ScoreExtension.IsKill(
                World,
                row.Get<HitmarkHolder>(),
                now,
                settings,
                tickRate,
                out var isSuicide,
                out var attacker
            );
            // CheckIfScoreAlreadyTook keeps a lethal hit from paying twice, as
            // HitReactionScoreSystem has its own points for it. Score group 0 never counts as
            // paid.
            if (
                isKill
                && !isSuicide
                && attacker != victim
                && !CheckIfScoreAlreadyTook(reaction, lethal)
                && !TeamExtension.ArePlayersTeammates(World, attacker, victim)
            )
                commands.Create(
                    new AddScoreRequest
                    {
                        Player = attacker,
                        Score = byItem.GetScore((int)reaction.ItemType),
                        Item = reaction.ItemType,
                    }
                );
            // The settings hold penalties as positive numbers, so a DeathPenalty of 2 becomes a
            // Score of -2. The team's score stops at 0: from 1 it falls to 0, not to -1.
            commands.Create(
                new AddScoreRequest
                {
                    Player = victim,
                    Score = -(isSuicide ? settings.SuicidePenalty : settings.DeathPenalty),
                }
            );
        }
        commands.Playback();
    }

    /// <summary>Whether the points for the kill were already part of those for the hit.</summary>
    public static bool CheckIfScoreAlreadyTook(in HitReactionComponent hitReaction, in LethalHitScoreTable lethal) =>
        hitReaction.ScoreGroup != 0
        && lethal.ScoreMap != null
        && lethal.ScoreMap.Types.AsSpan().Contains(hitReaction.ScoreGroup);
}
