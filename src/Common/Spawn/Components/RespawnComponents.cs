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

    /// <summary>With <see cref="RespawnMode.Limited"/>: the number of deaths from which one still comes back.</summary>
    public ushort PlayerMaxRespawnValue;

    public float RespawnDelay;
}

/// <summary>A dead character that waits for its next life.</summary>
public struct CharacterSpawner : IComponent
{
    public SpawnPointStrategy Strategy;
    public NetworkTick SpawnTime;
    public Entity Character;
    public Vector3 DeathPoint;
    public SpawnPoint SpawnPoint;

    /// <summary>By a cheat: it takes no life, and a specific point is the one named here.</summary>
    public bool IsForced;
}
