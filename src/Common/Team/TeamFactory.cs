namespace Pexa.Common.Team;

public static class TeamFactory
{
    /// <summary>A new team, at once.</summary>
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

    /// <summary>A new team when the commands are played back; its identity is taken now.</summary>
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
    /// <summary>A player with a team is its own teammate.</summary>
    public static bool ArePlayersTeammates(World world, Entity player1, Entity player2) =>
        world.TryGet(player1, out TeamLink first)
        && world.TryGet(player2, out TeamLink second)
        && first.Team == second.Team;
}
