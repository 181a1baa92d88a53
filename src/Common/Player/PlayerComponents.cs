namespace Pexa.Common.Player;

/// <summary>Marks a player. There is one entity for the whole match, however often the player gets a new
/// character.</summary>
public struct PlayerTag : IComponent;

[Sync]
public struct Name : IComponent
{
    public FixedString64 Value;
}

/// <summary>The hero and skin that the player chose in the menus. Each of the player's characters gets a
/// copy.</summary>
[Sync]
public struct Skin : IComponent
{
    public int Id;
    public byte Grade;
    public ushort SkinColor;
    public ushort HairColor;
    public byte MetaShader;
}

/// <summary>The part of a player's profile that others can see.</summary>
[Sync]
public struct SocialProfile : IComponent
{
    public int AvatarId;
    public int BackgroundId;
    public int FrameId;
    public int OrtellPath;
    public int Matches;
    public int Kills;
    public int Knockouts;
    public int Victories;
    public int VictoryTaunt;
    public int DefeatTaunt;
    public int StylePoints;
}

/// <summary>The player's id on the meta server. Bots have negative ids.</summary>
public struct MetaPlayerId : IComponent
{
    public long PlayerId;

    public readonly bool IsRealPlayer => PlayerId >= 0;
}

/// <summary>The player's network connection. Bots and players of a local match have none.</summary>
public struct ConnectionLink : IComponent
{
    public Entity ConnectionEntity;

    public readonly bool IsConnected(World world) => world.Exists(ConnectionEntity);
}

/// <summary>The player's latest character, which may no longer exist.</summary>
[Sync]
public struct CharacterLink : IComponent
{
    public Entity CharacterEntity;
}

/// <summary>On a character: the player whose character it is.</summary>
[Sync]
public struct PlayerLink : IComponent
{
    public Entity PlayerEntity;
}

/// <summary>Enabled once the player has joined the match.</summary>
[Sync]
public struct Joined : IComponent, IEnableable;

/// <summary>Marks a player whose description has been applied. Only these players get characters.</summary>
public struct PlayerInfoReceived : IComponent;

/// <summary>A slot of the quick-select wheel. The type is the kind of cosmetic item, as in the menus.</summary>
[Sync]
public struct WheelSlot : IBufferElement
{
    public const int MaxSlots = 8;

    public byte CustomizationType;
    public int Id;
}

/// <summary>The skin that the player chose for a kind of pickup.</summary>
[Sync]
public struct PickupSkin : IBufferElement
{
    public int PickupId;
    public int SkinId;
}
