using Pexa.Common.GameRule.Components;
using Pexa.Common.GameRule.Race;
using Pexa.Common.Score;
using Pexa.Common.WinConditions;

namespace Pexa.Client.UI.BattleUI;

/// <summary>The current scores, as the win conditions of the level count them. Create a new one in each
/// frame.</summary>
readonly struct RoundStandings(World world)
{
    readonly DynamicBuffer<ScoreStorageComponent> _scores = world.TryBuffer<ScoreStorageComponent>(
        world.SingletonEntity<ScoreStorageComponent>()
    );
    readonly DynamicBuffer<RaceStorageComponent> _race = world.TryBuffer<RaceStorageComponent>(
        world.SingletonEntity<RaceStorageComponent>()
    );

    public UIWinCondition Conditions { get; } =
        WinConditionHelper.GetWinCondition(world.Singleton<WinConditionsData>());

    public bool CountsPoints => Conditions.HasAny(UIWinCondition.Score | UIWinCondition.Timer);

    /// <summary>Score that the round asks for.</summary>
    public UIScoreInfoData Target
    {
        get
        {
            var hasGoal = Conditions.HasAny(UIWinCondition.Score | UIWinCondition.CoopRace);
            var score = hasGoal && world.TrySingleton(out WinScoreInfo goal) ? goal.Score : 0;
            var isRace = Conditions.HasAny(UIWinCondition.Race);
            var checkpoints = isRace && world.TrySingleton(out RaceCheckpointParent track) ? track.CheckpointCount : 0;
            return new UIScoreInfoData(Conditions, score, checkpoints);
        }
    }

    public UIScoreInfoData Of(Entity player)
    {
        var points = CountsPoints ? _scores.GetScore(world, player) : default;
        var progress = _race.GetCheckpoint(world, player);
        world.TryGet(player, out LastCheckpointTime last);
        return new UIScoreInfoData(
            Conditions,
            Conditions.HasAny(UIWinCondition.CoopRace) ? progress.Score : points.score,
            Conditions.HasAny(UIWinCondition.Race) ? progress.PointIndex : 0,
            last.ReachTime,
            points.ScoreContributor
        );
    }

    public bool IsFinished(Entity player, bool isWinner) =>
        Conditions.HasAny(UIWinCondition.CoopRace)
            ? _race.GetCheckpoint(world, player).AllPassedTick.IsValid
            : isWinner;
}
