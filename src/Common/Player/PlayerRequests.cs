namespace Pexa.Common.Player;

/// <summary>Asks for a player. The same entity may carry a <see cref="PlayerInfo"/>, the buffers of the player's
/// choices, and one of the prototype marks.</summary>
public struct CreatePlayer : IComponent
{
    public Entity PlayerTemplate;
    public long PlayerId;
    public bool ReadyToPlay;
}

/// <summary>The meta game's description of a player.</summary>
public struct PlayerInfo : IComponent
{
    public FixedString64 Name;
    public Skin Skin;
    public SocialProfile SocialProfile;
}

/// <summary>Marks the entity that describes the local player.</summary>
public struct PlayerInfoSource : IComponent;

/// <summary>The player asked for is a connected human.</summary>
public struct HumanPrototype : IComponent;

/// <summary>The player asked for is the human of a local world.</summary>
public struct SinglePlayerHumanPrototype : IComponent
{
    public byte DummyPayload;
}

/// <summary>The player asked for is a bot.</summary>
public struct BotPrototype : IComponent
{
    public byte DummyPayload;
}

/// <summary>A player is in the game.</summary>
public struct PlayerInGameEvent : IComponent
{
    public Entity PlayerEntity;
    public long PlayerId;
}

/// <summary>A player has left the game.</summary>
public struct PlayerOutOfGameEvent : IComponent
{
    public Entity PlayerEntity;
    public long PlayerId;
}
