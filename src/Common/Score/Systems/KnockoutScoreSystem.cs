namespace Pexa.Common.Score.Systems;

/// <summary>Gives a penalty to players who were knocked out in this tick. It must run after the knockout has been
/// recorded.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedFixedStepGroup>]
[After<PhysicsGroup>]
[After<CharacterLocomotionSystem>]
[Before<ScoreManagementSystem>]
public sealed class KnockoutScoreSystem : SystemBase
{
    Query _characters = null!;

    protected override void OnCreate()
    {
        Require<GameFlowData>();
        Require<KnockoutScoreSettings>();
        Require<NetworkTime>();
        _characters = Query().All<Knockout, Identity, LocoStateMachineComponent>().All<HitmarkHolder, PlayerLink>();
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        var penalty = World.Singleton<KnockoutScoreSettings>().KnockoutPenalty;
        using var commands = World.NewCommands();
        foreach (var row in _characters)
        {
            // The knockout restarts when its victim lands. That is no other one: those begin with the reaction to a hit.
            if (!row.Get<LocoStateMachineComponent>().IsEnabled(LocoFeatureMask.HitReaction))
                continue;
            var player = row.Get<PlayerLink>().PlayerEntity;
            if (
                ScoreExtension.IsKnockedOutOnThisTick(
                    World,
                    row.Get<Knockout>(),
                    row.Get<HitmarkHolder>(),
                    now,
                    out var attacker
                ) && !TeamExtension.ArePlayersTeammates(World, attacker, player)
            )
                commands.Create(new AddScoreRequest { Player = player, Score = -penalty });
        }
        commands.Playback();
    }
}
