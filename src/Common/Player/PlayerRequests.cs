namespace Pexa.Common.Player;

/// <summary>Request to create a player. The same entity can also have a <see cref="PlayerInfo"/>, the buffers with the
/// player's choices, and one of the prototype components.</summary>
public struct CreatePlayer : IComponent
{
    public Entity PlayerTemplate;
    public long PlayerId;
    public bool ReadyToPlay;
}

/// <summary>The description of a player from the menus.</summary>
public struct PlayerInfo : IComponent
{
    public FixedString64 Name;
    public Skin Skin;
    public SocialProfile SocialProfile;
}

/// <summary>Marks the entity that describes the local player.</summary>
public struct PlayerInfoSource : IComponent;

/// <summary>Marks the request for a human player who is connected to the server.</summary>
public struct HumanPrototype : IComponent;

/// <summary>Marks the request for the human player of a local match.</summary>
public struct SinglePlayerHumanPrototype : IComponent
{
    public byte DummyPayload;
}

/// <summary>Marks the request for a bot.</summary>
public struct BotPrototype : IComponent
{
    public byte DummyPayload;
}

/// <summary>Event: a player has entered the game.</summary>
public struct PlayerInGameEvent : IComponent
{
    public Entity PlayerEntity;
    public long PlayerId;
}

/// <summary>Event: a player has left the game.</summary>
public struct PlayerOutOfGameEvent : IComponent
{
    public Entity PlayerEntity;
    public long PlayerId;
}
