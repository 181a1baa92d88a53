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

/// <summary>On a character: enabled while a bot controls it.</summary>
[Sync]
public struct AIControlledTag : IComponent, IEnableable;

/// <summary>Bots are only created and run while this singleton exists.</summary>
public struct BotsEnabled : IComponent;

/// <summary>Request for a bot: either a new one, or one that takes over a player.</summary>
public struct BotSpawnRequest : IComponent
{
    public bool ReplacePlayer;
    public long PlayerId;
    public bool ReadyToPlay;
}

/// <summary>The skill rating of the room's players, to which the bots are adapted.</summary>
public struct RoomSkillRating : IComponent
{
    public int Value;
}
