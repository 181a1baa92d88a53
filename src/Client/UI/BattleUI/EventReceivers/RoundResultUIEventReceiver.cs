namespace Pexa.Client.UI.BattleUI;

/// <summary>No event tells of a new result: read it when you need it, and copy what you keep.</summary>
public interface IRoundResultUIEventReceiver
{
    /// <summary>In each frame after the winner scene has had its time.</summary>
    event Action? WinnerSceneFinished;

    /// <summary>In blitz by place; elsewhere a team with a winner comes first.</summary>
    IReadOnlyList<TeamModel> RoundResultTeams { get; }
    bool IsCoop { get; }
    int TeamsToPass { get; }
    bool WinnerExist { get; }
}

public sealed class RoundResultUIEventReceiver : SceneBehaviour, IRoundResultUIEventReceiver
{
    public event Action? WinnerSceneFinished;

    public IReadOnlyList<TeamModel> RoundResultTeams { get; private set; } = [];
    public bool IsCoop { get; private set; }
    public int TeamsToPass { get; private set; }
    public bool WinnerExist { get; private set; }

    public void UpdateRoundResultPlayers(
        IReadOnlyList<TeamModel> roundResultTeams,
        bool isCoop,
        int teamsToPass,
        bool isWinnerExist
    )
    {
        RoundResultTeams = roundResultTeams;
        IsCoop = isCoop;
        TeamsToPass = teamsToPass;
        WinnerExist = isWinnerExist;
    }

    public void SendWinnerSceneFinished() => WinnerSceneFinished?.Invoke();
}
