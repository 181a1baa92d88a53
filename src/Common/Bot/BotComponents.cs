namespace Pexa.Common.Bot;

public enum BotState
{
    Inactive,
    Active,
    Dropped,
}

/// <summary>On a player while a bot controls it.</summary>
public struct BotTag : IComponent
{
    public BotState State;
}

/// <summary>On a character: switched on while a bot controls it.</summary>
[Sync]
public struct AIControlledTag : IComponent, IEnableable;

/// <summary>Bots are made and think while an entity with this exists.</summary>
public struct BotsEnabled : IComponent;

/// <summary>Asks for a bot: a new one, or one that takes over a player.</summary>
public struct BotSpawnRequest : IComponent
{
    public bool ReplacePlayer;
    public long PlayerId;
    public bool ReadyToPlay;
}

/// <summary>How good the players of the room are; the bots follow it.</summary>
public struct RoomSkillRating : IComponent
{
    public int Value;
}
