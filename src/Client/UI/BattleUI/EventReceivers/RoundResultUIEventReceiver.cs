namespace Pexa.Client.UI.BattleUI;

/// <summary>Holds the result of the round. No event reports a new result: read it when you need it, and copy what you
/// keep.</summary>
public interface IRoundResultUIEventReceiver
{
    /// <summary>Raised in each frame after the winner scene has ended.</summary>
    event Action? WinnerSceneFinished;

    /// <summary>Teams of the round: sorted by rank in a blitz, otherwise teams with a winner first.</summary>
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
