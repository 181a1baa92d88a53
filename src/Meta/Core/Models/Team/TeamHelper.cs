/*
 * Extension methods that read a team which may be null. The yes-or-no checks build on HasTeam or
 * the same member count pattern, so they answer false for a null or empty team instead of
 * throwing. GetTeamPlayerById throws when it finds nobody, and OrderTeamByLocalPlayer needs a team
 * that isn't null.
 */
using System.Diagnostics.CodeAnalysis;
using pexaDTO;
using Player = Pexa.Meta.State.Player;

namespace Pexa.Meta.Models.Team;

/// <summary>Answers questions about teams. A team without members counts as no team.</summary>
public static class TeamHelper
{
    public static bool HasTeam(this ITeamModel teamModel) => teamModel.Team.Value.HasTeam();

    /// <summary>
    /// The attribute tells the compiler that the team isn't null after a true result, which lets
    /// the methods below read Members without another check.
    /// </summary>
    public static bool HasTeam([NotNullWhen(true)] this BattleTeam? team) => team is { Members.Count: > 0 };

    /// <summary>
    /// The count includes the player: one member gives false, two give true.
    /// </summary>
    public static bool HasTeammates(this BattleTeam? team) => team is { Members.Count: > 1 };

    public static bool ContainsPlayerId(this BattleTeam? team, long playerId) =>
        team.HasTeam() && team.Members.Any(member => member.Id == playerId);

    /// <summary>Whether at least one member is ready.</summary>
    public static bool IsMatchmakingPreparationState(this BattleTeam? team) =>
        team.HasTeam() && team.Members.Any(member => member.Ready);

    /// <summary>
    /// All is true for an empty list, so the HasTeam check is what makes a team without members not
    /// ready.
    /// </summary>
    public static bool IsAllReady(this BattleTeam? team) => team.HasTeam() && team.Members.All(member => member.Ready);

    /// <summary>
    /// Throws if the team has members but the player isn't one of them.
    /// </summary>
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

    /// <summary>Returns the members with the local player first, and the others in their usual order.</summary>
    public static IEnumerable<BattleTeamMember> OrderTeamByLocalPlayer(this BattleTeam team, Player player) =>
        team.Members.OrderByDescending(member => member.Id == player.PlayerId);
}
