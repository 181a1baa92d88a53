using Pexa.Common.Requests;
using Pexa.Common.Score;

namespace Pexa.Client.UI.BattleUI;

public readonly record struct RoundResultPlayerModel(
    FixedString64 Name,
    Identity Identity,
    bool IsWinner,
    bool IsDropped,
    int DroppedRound,
    bool IsLocalPlayer,
    NetworkTick WinnerTick,
    Skin Skin,
    SocialProfile SocialProfile
)
{
    public int VictoryTaunt => SocialProfile.VictoryTaunt;
}

public readonly record struct BaseTeamInfo(FixedString32 TeamName, Color Color, bool LocalPlayerTeam);

/// <summary>A team in the result of a round. Its list of players is reused for the next result, so copy what you
/// keep.</summary>
public readonly record struct TeamModel(
    BaseTeamInfo TeamInfo,
    IReadOnlyList<RoundResultPlayerModel> Players,
    Ranking Ranking
)
{
    public bool HasWinner
    {
        get
        {
            for (var i = 0; i < Players.Count; i++)
                if (Players[i].IsWinner)
                    return true;
            return false;
        }
    }
}
