using System.Diagnostics.CodeAnalysis;
using pexaDTO;
using Player = Pexa.Meta.State.Player;

namespace Pexa.Meta.Models.Team;

/// <summary>A team without members counts as none.</summary>
public static class TeamHelper
{
    public static bool HasTeam(this ITeamModel teamModel) => teamModel.Team.Value.HasTeam();

    public static bool HasTeam([NotNullWhen(true)] this BattleTeam? team) => team is { Members.Count: > 0 };

    public static bool HasTeammates(this BattleTeam? team) => team is { Members.Count: > 1 };

    public static bool ContainsPlayerId(this BattleTeam? team, long playerId) =>
        team.HasTeam() && team.Members.Any(member => member.Id == playerId);

    /// <summary>Somebody is ready.</summary>
    public static bool IsMatchmakingPreparationState(this BattleTeam? team) =>
        team.HasTeam() && team.Members.Any(member => member.Ready);

    public static bool IsAllReady(this BattleTeam? team) => team.HasTeam() && team.Members.All(member => member.Ready);

    public static bool IsLocalPlayerReadyState(this BattleTeam? team, Player player) =>
        team.HasTeam() && team.GetTeamPlayerById(player.PlayerId).Ready;

    public static bool IsTeamFull(this BattleTeam? team) => team.HasTeam() && team.Members.Count == team.MaxSize;

    public static bool IsLocalPlayerOwner(this BattleTeam? team, Player player) =>
        team.HasTeam() && team.Owner == player.PlayerId;

    public static BattleTeamMember GetTeamPlayerById(this BattleTeam? team, long id)
    {
        if (!team.HasTeam())
            throw new NullReferenceException($"Player {id} does not have a team");
        return team.Members.FirstOrDefault(member => member.Id == id)
            ?? throw new NullReferenceException($"There is no player with id {id} in the team");
    }

    /// <summary>The local player first, the others as they were.</summary>
    public static IEnumerable<BattleTeamMember> OrderTeamByLocalPlayer(this BattleTeam team, Player player) =>
        team.Members.OrderByDescending(member => member.Id == player.PlayerId);
}
