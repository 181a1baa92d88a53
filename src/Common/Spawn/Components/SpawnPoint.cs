using System.Globalization;

namespace Pexa.Common.Spawn.Components;

/// <summary>Where a character may come into the level.</summary>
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

/// <summary>All spawn points of a level, in sets that take turns as the match goes on. In a race, set i serves those
/// whose last checkpoint is the i-th of the lap.</summary>
public sealed class SpawnPointSettings
{
    public float DistanceToDeathPointWeight { get; init; }
    public float DistanceToEnemyWeight { get; init; }
    public required SpawnPointSet[] Sets { get; init; }
    public required SpawnPoint[] AllPoints { get; init; }
}

public sealed class SpawnPointSet
{
    /// <summary>A point with another character nearer than this is passed over.</summary>
    public float DistanceToEnemyToBlock { get; init; }

    /// <summary>Seconds of play after which the next set takes over; 0 or less: never.</summary>
    public float MatchTime { get; init; }

    /// <summary>Decides when no point is free.</summary>
    public SpawnPointStrategy FallbackStrategy { get; init; }

    public required SpawnPoint[] RespawnPoints { get; init; }
}
