using System.Runtime.InteropServices;

namespace Pexa.Client.UI.BattleUI;

public interface ILeaderboardEventReceiver
{
    /// <summary>Raised when a record or the number of teams to pass has changed.</summary>
    event Action? OnUpdate;

    /// <summary>Raised when the leaderboard's key was pressed.</summary>
    event Action? OnChangeShowState;

    /// <summary>One record for each player, unsorted. They keep their values after the end of a round.</summary>
    IReadOnlyList<LeaderboardRecordModel> LeaderboardRecords { get; }

    /// <summary>Score that the round asks for.</summary>
    UIScoreInfoData ConditionData { get; }
    int TeamsToPass { get; }
}

public sealed class LeaderboardEventReceiver : SceneBehaviour, ILeaderboardEventReceiver
{
    readonly List<LeaderboardRecordModel> _announced = new(16);
    readonly List<LeaderboardRecordModel> _leaderboardRecords = new(16);
    int _announcedTeamsToPass;

    public event Action? OnUpdate;
    public event Action? OnChangeShowState;

    public IReadOnlyList<LeaderboardRecordModel> LeaderboardRecords => _leaderboardRecords;
    public UIScoreInfoData ConditionData { get; private set; }
    public int TeamsToPass { get; private set; }

    public void UpdateLeaderboard(
        ReadOnlySpan<LeaderboardRecordModel> records,
        in UIScoreInfoData conditionData,
        int teamsToPass
    )
    {
        _leaderboardRecords.Clear();
        _leaderboardRecords.AddRange(records);
        ConditionData = conditionData;
        TeamsToPass = teamsToPass;

        // Changes aren't recorded while nobody listens, so that a listener who comes later is told of them.
        if (OnUpdate == null)
            return;
        if (teamsToPass == _announcedTeamsToPass && records.SequenceEqual(CollectionsMarshal.AsSpan(_announced)))
            return;
        _announcedTeamsToPass = teamsToPass;
        _announced.Clear();
        _announced.AddRange(records);
        OnUpdate();
    }

    public void ChangeShowState() => OnChangeShowState?.Invoke();
}
