namespace Pexa.Common.Score.Systems;

/// <summary>A penalty for those knocked out in this tick. Runs after the knockout is noted: later it would not
/// count.</summary>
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
            // From flying to lying the knockout starts anew, but it is the same one.
            if (row.Get<LocoStateMachineComponent>().IsFinish(LocoFeatureMask.Knockout))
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
