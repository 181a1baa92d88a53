/*
 * Turns hits into score requests. For each struck character whose reaction still asks for a score,
 * it looks up the points by score group and creates an AddScoreRequest for the hitter, which
 * ScoreManagementSystem applies afterwards.
 */
namespace Pexa.Common.Score.Systems;

/// <summary>Gives points for hits.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedFixedStepGroup>]
[After<PhysicsGroup>]
[Before<ScoreManagementSystem>]
public sealed class HitReactionScoreSystem : SystemBase
{
    Query _hit = null!;

    protected override void OnCreate()
    {
        Require<GameFlowData>();
        Require<HitReactionScoreComponent>();
        _hit = Query().All<Identity, HitmarkHolder, PlayerLink>().All<HitReactionComponent>();
    }

    protected override void OnUpdate()
    {
        var points = World.Singleton<HitReactionScoreComponent>();
        using var commands = World.NewCommands();
        foreach (var row in _hit)
        {
            ref var reaction = ref row.Get<HitReactionComponent>();
            if (!reaction.ScoreRequired)
                continue;
            // Cleared before the checks below, so a hit is judged once, even if it earns nothing
            // because the hitter is gone or a teammate.
            reaction.ScoreRequired = false;
            var hitter = row.Get<HitmarkHolder>().Player;
            // A score group without an entry in the map still creates a request, with 0 points.
            if (
                World.Exists(hitter)
                && !TeamExtension.ArePlayersTeammates(World, hitter, row.Get<PlayerLink>().PlayerEntity)
            )
                commands.Create(
                    new AddScoreRequest
                    {
                        Player = hitter,
                        Score = points.GetScore(reaction.ScoreGroup),
                        Item = reaction.ItemType,
                    }
                );
        }
        commands.Playback();
    }
}
