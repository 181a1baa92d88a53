using pexaDTO;

namespace Pexa.Meta.Models.Team;

/// <summary>The team that the player belongs to.</summary>
public interface ITeamModel
{
    /// <summary>Fires at each update from the server, with the team as it was before.</summary>
    IObservable<(BattleTeamUpdate Update, BattleTeam? Previous)> OnUpdateTeam { get; }

    IReadOnlyReactiveProperty<BattleTeam?> Team { get; }
    IReadOnlyReactiveProperty<bool> HasTeamObservable { get; }
    bool IsReady { get; }

    /// <summary>The name of the matchmaking queue in which the team plays.</summary>
    string MatchmakerQueue { get; set; }

    void SetTeam(BattleTeam? team);
    string GetTicketId(long playerId);
}
