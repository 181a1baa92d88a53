namespace Pexa.Common.Character;

/// <summary>Asks for a character for every player that takes part and has none.</summary>
public struct CreateCharacterForPlayersWithoutThem : IComponent;

/// <summary>A character to be made as soon as the map is there.</summary>
public struct CharacterCreateRequest : IComponent
{
    public int OwnerNetworkId;
    public ushort Identity;
    public SpawnPoint SpawnPoint;
    public Entity Player;
    public bool IsBot;

    /// <summary>What the character is copied from.</summary>
    public Entity Template;
}

public struct DestroyCharacterRequest : IComponent
{
    public Entity Character;
}

/// <summary>Where the next round of first spawns goes on in the set of points.</summary>
public struct SpawnerData : IComponent
{
    public int LastSpawnPointIndex;
}
