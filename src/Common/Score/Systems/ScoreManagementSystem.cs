/*
 * Passes each AddScoreRequest to AddScoreProvider during play, and destroys them all in any state.
 */
namespace Pexa.Common.Score;

/// <summary>Applies the requested changes of scores. Outside play, they are ignored.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedFixedStepGroup>]
[After<ScoreMultiplayerUpdateSystem>]
[After<CharacterLocomotionSystem>]
public sealed class ScoreManagementSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<AddScoreRequest>();
        Require<GameFlowData>();
        Require<ScoreStorageComponent>();
        Require<ScorePlaytimeMultipliers>();
    }

    protected override void OnUpdate()
    {
        if (World.Singleton<GameFlowData>().CurrentState == GameFlowState.Play)
        {
            var scores = World.SingletonBuffer<ScoreStorageComponent>();
            var multiplier = World.Singleton<ScorePlaytimeMultipliers>().Current;
            // Each change starts from the result of the one before, so order can matter: from 1
            // point, -2 and then +3 gives 3, but +3 and then -2 gives 2, with all multipliers at
            // 1.
            foreach (var row in Query<AddScoreRequest>())
                AddScoreProvider.AddScore(World, scores, row.Get<AddScoreRequest>(), multiplier);
        }
        // Also runs outside play, or old requests would be applied once play begins.
        Query<AddScoreRequest>().DestroyAll();
    }
}
