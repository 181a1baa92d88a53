namespace Pexa.Common.Spawn.Components;

public enum RespawnMode : byte
{
    Disabled,
    Limited,
    Unlimited,
}

public struct RespawnSettings : IComponent
{
    public RespawnMode RespawnMode;

    /// <summary>For <see cref="RespawnMode.Limited"/>: how many deaths a player may have and still come back.</summary>
    public ushort PlayerMaxRespawnValue;

    public float RespawnDelay;
}

/// <summary>Request to bring a dead character back.</summary>
public struct CharacterSpawner : IComponent
{
    public SpawnPointStrategy Strategy;
    public NetworkTick SpawnTime;
    public Entity Character;
    public Vector3 DeathPoint;
    public SpawnPoint SpawnPoint;

    /// <summary>Whether a cheat made the request. It then doesn't count as a life, and <see cref="SpawnPoint"/> may be
    /// given.</summary>
    public bool IsForced;
}
