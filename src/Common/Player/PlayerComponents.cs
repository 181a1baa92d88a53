namespace Pexa.Common.Player;

/// <summary>Marks a player: one entity for the whole match, whatever becomes of its characters.</summary>
public struct PlayerTag : IComponent;

[Sync]
public struct Name : IComponent
{
    public FixedString64 Value;
}

/// <summary>The hero skin chosen in the meta game. Each character gets a copy.</summary>
[Sync]
public struct Skin : IComponent
{
    public int Id;
    public byte Grade;
    public ushort SkinColor;
    public ushort HairColor;
    public byte MetaShader;
}

/// <summary>What other players see of a player's profile.</summary>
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

/// <summary>The player's id in the meta game; bots have negative ones.</summary>
public struct MetaPlayerId : IComponent
{
    public long PlayerId;

    public readonly bool IsRealPlayer => PlayerId >= 0;
}

/// <summary>The player's network connection. Bots and the players of a local world have none.</summary>
public struct ConnectionLink : IComponent
{
    public Entity ConnectionEntity;

    public readonly bool IsConnected(World world) => world.Exists(ConnectionEntity);
}

/// <summary>The player's latest character, which may be gone by now.</summary>
[Sync]
public struct CharacterLink : IComponent
{
    public Entity CharacterEntity;
}

/// <summary>On a character: its player.</summary>
[Sync]
public struct PlayerLink : IComponent
{
    public Entity PlayerEntity;
}

/// <summary>On once the player has joined the match.</summary>
[Sync]
public struct Joined : IComponent, IEnableable;

/// <summary>The player's description has been applied. Only such players get characters.</summary>
public struct PlayerInfoReceived : IComponent;

/// <summary>A slot of the quick-select wheel; the type is the meta game's kind of cosmetic.</summary>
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
