namespace Pexa.Common.Team;

/// <summary>On a player and on its character: their team.</summary>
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

/// <summary>On a team: which colours and name it shows.</summary>
[Sync]
public struct TeamInfo : IComponent
{
    public byte TeamVisualPreset;
}

/// <summary>What teams are copied from.</summary>
public struct TeamTemplateHolder : IComponent
{
    public Entity TeamTemplate;
}

/// <summary>Asks for a team for a player.</summary>
public struct AssignPlayerToTeam : IComponent
{
    public Entity Player;
}

/// <summary>Rules of co-operative play; without them each player is a team.</summary>
public struct CoopSettings : IComponent
{
    public int TeamSize;
    public int MaxTeams;
    public bool AllowFriendlyFire;
    public bool AllowAutotargetingTeammates;
}

/// <summary>Exists in a match whose teams are shown as teams, with their names and colours.</summary>
public struct IsCoop : IComponent;
