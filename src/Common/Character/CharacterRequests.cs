namespace Pexa.Common.Character;

/// <summary>Request to create a character for every player who takes part and has none.</summary>
public struct CreateCharacterForPlayersWithoutThem : IComponent;

/// <summary>Request to create a character as soon as the map is loaded.</summary>
public struct CharacterCreateRequest : IComponent
{
    public int OwnerNetworkId;
    public ushort Identity;
    public SpawnPoint SpawnPoint;
    public Entity Player;
    public bool IsBot;

    /// <summary>The entity that the character is copied from.</summary>
    public Entity Template;
}

public struct DestroyCharacterRequest : IComponent
{
    public Entity Character;
}

/// <summary>On a player: the spawn point at which their heroes start in the current level.</summary>
public struct StartingPlace : IComponent
{
    /// <summary>The spawn points among which <see cref="Index"/> counts; those of another level don't count.</summary>
    public SpawnPoint[]? Points;
    public int Index;

    /// <summary>Where the next hero will stand, if the last one may stay; null if they return to their spawn
    /// point.</summary>
    public SpawnPoint? Standing;
}

/// <summary>Gives the spawn points to new players in turn.</summary>
public struct SpawnerData : IComponent
{
    /// <summary>Index of the spawn point that the next new player gets.</summary>
    public int LastSpawnPointIndex;
}
