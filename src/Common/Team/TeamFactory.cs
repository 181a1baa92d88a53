namespace Pexa.Common.Team;

public static class TeamFactory
{
    /// <summary>Creates a team immediately.</summary>
    public static Entity CreateTeam(
        in TeamTemplateHolder templates,
        World world,
        DynamicBuffer<IdentitySingletonBuffer> identities
    )
    {
        var team = world.Instantiate(templates.TeamTemplate);
        world.Set(team, RequestUtility.NewIdentity(identities, EntityType.Team));
        return team;
    }

    /// <summary>Creates a team when the commands are applied. Its identity is assigned immediately.</summary>
    public static Entity CreateTeam(
        in TeamTemplateHolder templates,
        CommandBuffer commands,
        DynamicBuffer<IdentitySingletonBuffer> identities
    )
    {
        var team = commands.Instantiate(templates.TeamTemplate);
        SetUpTeam(commands, team, identities);
        return team;
    }

    public static void SetUpTeam(
        CommandBuffer commands,
        Entity team,
        DynamicBuffer<IdentitySingletonBuffer> identities
    ) => commands.Set(team, RequestUtility.NewIdentity(identities, EntityType.Team));
}

public static class TeamExtension
{
    /// <summary>Whether two players are in the same team. A player with a team is their own teammate.</summary>
    public static bool ArePlayersTeammates(World world, Entity player1, Entity player2) =>
        world.TryGet(player1, out TeamLink first)
        && world.TryGet(player2, out TeamLink second)
        && first.Team == second.Team;
}
