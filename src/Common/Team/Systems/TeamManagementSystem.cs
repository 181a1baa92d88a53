/*
 * Turns each assignment request into a team with that player as its only member. Changes are
 * recorded while the query runs and applied in one go after it, and the request is destroyed with
 * them, so that it isn't handled again in the next update.
 */
namespace Pexa.Common.Team.Systems;

/// <summary>Creates a team for each player of a local match, where everybody plays alone.</summary>
[RunsIn(WorldKind.Local)]
[InGroup<SimulationGroup>]
[After<PlayerCreationSystem>]
[Before<PredictedGroup>]
public sealed class TeamManagementSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<TeamTemplateHolder>();
        Require<AssignPlayerToTeam>();
    }

    protected override void OnUpdate()
    {
        var templates = World.Singleton<TeamTemplateHolder>();
        var identities = World.SingletonBuffer<IdentitySingletonBuffer>();
        using var commands = World.NewCommands();
        foreach (var row in Query<AssignPlayerToTeam>())
        {
            var player = row.Get<AssignPlayerToTeam>().Player;
            var team = TeamFactory.CreateTeam(templates, commands, identities);
            // The team doesn't exist before the playback, so the link and the member must go
            // through the same command buffer.
            commands.Set(player, new TeamLink { Team = team });
            commands.Append(team, new TeamMember { Player = player });
            commands.Destroy(row.Entity);
        }
        commands.Playback();
    }
}
