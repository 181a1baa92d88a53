/*
 * Moves the coin points that wait on characters into the team scores. During play, each
 * AddCoinScoreRequest goes straight to AddScoreProvider and is then taken off its character; in
 * any other state it stays there and waits.
 */
namespace Pexa.Common.Score;

/// <summary>Adds the points for collected coins to the scores, once play has begun.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedFixedStepGroup>]
[After<ScoreMultiplayerUpdateSystem>]
[After<CharacterLocomotionSystem>]
public sealed class CollectablesScoreManagementSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<GameFlowData>();
        Require<ScoreStorageComponent>();
        Require<LevelMapLoaded>();
        Require<ScorePlaytimeMultipliers>();
        Require<AddCoinScoreRequest>();
    }

    protected override void OnUpdate()
    {
        if (World.Singleton<GameFlowData>().CurrentState != GameFlowState.Play)
            return;
        var scores = World.SingletonBuffer<ScoreStorageComponent>();
        var multipliers = World.Singleton<ScorePlaytimeMultipliers>();
        using var commands = World.NewCommands();
        foreach (var row in Query<AddCoinScoreRequest>())
        {
            var coins = row.Get<AddCoinScoreRequest>();
            // With a factor of 1, the time of the round has no effect on coins, but the player's
            // ScorePolicy still applies.
            AddScoreProvider.AddScore(
                World,
                scores,
                new AddScoreRequest { Player = coins.Player, Score = coins.Score },
                multipliers.ApplyToCollectables ? multipliers.Current : 1
            );
            // The request is a component of the character itself, so only the component may go,
            // not the entity.
            commands.Remove<AddCoinScoreRequest>(row.Entity);
        }
        commands.Playback();
    }
}
