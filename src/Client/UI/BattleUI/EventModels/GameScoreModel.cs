namespace Pexa.Client.UI.BattleUI;

/// <summary>Score of the player whom the camera follows: the watched one while spectating, otherwise the local
/// one.</summary>
/// <param name="WatchedName">Name of the player who is watched; empty while there is nobody.</param>
/// <param name="WinnersCount">Number of teams that have won the round so far.</param>
/// <param name="ScoreContributorId">The player who changed the score last.</param>
public readonly record struct GameScoreModel(
    GameFlowState GameFlowState,
    UIScoreInfoData CurrentPlayerScore,
    uint PlayerId,
    FixedString64 WatchedName,
    UIScoreInfoData TargetGameScore,
    int WinnersCount,
    int WinnersToPass,
    uint ScoreContributorId,
    UIWinCondition WinCondition
);
