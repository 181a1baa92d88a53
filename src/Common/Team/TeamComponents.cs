namespace Pexa.Common.Team;

/// <summary>On a player and on the player's character: their team.</summary>
[Sync]
public struct TeamLink : IComponent
{
    public Entity Team;
}

/// <summary>On a team: its players, in the order in which they joined.</summary>
[Sync]
public struct TeamMember : IBufferElement
{
    public Entity Player;
}

/// <summary>On a team: the index of the preset for its colours and its name.</summary>
[Sync]
public struct TeamInfo : IComponent
{
    public byte TeamVisualPreset;
}

/// <summary>Singleton with the template for teams.</summary>
public struct TeamTemplateHolder : IComponent
{
    public Entity TeamTemplate;
}

/// <summary>Request to assign a player to a team.</summary>
public struct AssignPlayerToTeam : IComponent
{
    public Entity Player;
}

/// <summary>Singleton with the rules for teams; without it, each player is a team of their own.</summary>
public struct CoopSettings : IComponent
{
    public int TeamSize;
    public int MaxTeams;
    public bool AllowFriendlyFire;
    public bool AllowAutotargetingTeammates;
}

/// <summary>Singleton that exists in a match with teams, which are shown with their names and colours.</summary>
public struct IsCoop : IComponent;
