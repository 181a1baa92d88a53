namespace Pexa.Client.UI.BattleUI;

public readonly record struct LeaderboardRecordName(FixedString64 Name, bool IsTeam, Color Color);

/// <summary>One line of the leaderboard.</summary>
/// <param name="Id">Id of the team; team mates share it.</param>
/// <param name="IsFinished">In a race of teams, whether the whole team has finished; otherwise equal to
/// <paramref name="IsWinner"/>.</param>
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
