using System.Globalization;

namespace Pexa.Common.Spawn.Components;

/// <summary>A point at which characters can appear in the level.</summary>
public struct SpawnPoint
{
    public Vector3 Position;
    public Quaternion Rotation;
    public FixedString32 Name;

    public readonly FixedString128 ToFixedString() =>
        string.Create(CultureInfo.InvariantCulture, $"'{Name}' at ({Position.X}, {Position.Y}, {Position.Z})");
}

public enum SpawnPointStrategy : byte
{
    Default,
    RandomPoint,
    NearestPoint,
    FarPoint,
    SpecificPoint,
    Race,
}

/// <summary>All spawn points of a level, in sets that are used one after the other. In a race, set i is for players
/// whose last checkpoint is the one with index i in the lap.</summary>
public sealed class SpawnPointSettings
{
    public float DistanceToDeathPointWeight { get; init; }
    public float DistanceToEnemyWeight { get; init; }
    public required SpawnPointSet[] Sets { get; init; }
    public required SpawnPoint[] AllPoints { get; init; }
}

public sealed class SpawnPointSet
{
    /// <summary>A point is blocked if another character is nearer than this.</summary>
    public float DistanceToEnemyToBlock { get; init; }

    /// <summary>Seconds of play after which the next set is used; 0 or less means never.</summary>
    public float MatchTime { get; init; }

    /// <summary>Strategy that is used if all points are blocked.</summary>
    public SpawnPointStrategy FallbackStrategy { get; init; }

    public required SpawnPoint[] RespawnPoints { get; init; }
}
