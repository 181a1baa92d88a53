namespace Pexa.Client.UI.BattleUI;

public readonly record struct LeaderboardRecordName(FixedString64 Name, bool IsTeam, Color Color);

/// <summary>One line of the leaderboard.</summary>
/// <param name="Id">Of the team; team mates share it.</param>
/// <param name="IsFinished">In a race of teams the whole team is through; elsewhere the same as having won.</param>
public readonly record struct LeaderboardRecordModel(
    uint Id,
    LeaderboardRecordName Name,
    bool IsWinner,
    bool IsFinished,
    bool IsDropped,
    bool IsLocalPlayer,
    UIScoreInfoData ScoreInfoData,
    UIWinCondition WinCondition
);
