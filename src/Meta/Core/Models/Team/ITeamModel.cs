using pexaDTO;

namespace Pexa.Meta.Models.Team;

/// <summary>The team that the player is in.</summary>
public interface ITeamModel
{
    /// <summary>Each update from the server, with the team as it was before.</summary>
    IObservable<(BattleTeamUpdate Update, BattleTeam? Previous)> OnUpdateTeam { get; }

    IReadOnlyReactiveProperty<BattleTeam?> Team { get; }
    IReadOnlyReactiveProperty<bool> HasTeamObservable { get; }
    bool IsReady { get; }

    /// <summary>The queue that the team plays.</summary>
    string MatchmakerQueue { get; set; }

    void SetTeam(BattleTeam? team);
    string GetTicketId(long playerId);
}
