using Engine.Entities;
using Engine.Scenes;

namespace Engine.Netcode;

/// <summary>Identifies an entity on all machines of a match. The server numbers the entities that it spawns from 1, and
/// never reuses a number. Entities that are part of the level have negative numbers.</summary>
public readonly record struct ReplicaId(int Id, NetworkTick SpawnTick = default)
{
    public static ReplicaId Placed(int index) => new(-index - 1);
}

public enum ReplicaKind : byte
{
    /// <summary>An entity that is only sent to clients that have loaded the server's level.</summary>
    OfLevel,

    /// <summary>An entity that outlasts levels, and is sent between levels too.</summary>
    OfMatch,

    /// <summary>An entity of the level that clients create too. Theirs is shown until the server's arrives.</summary>
    Predicted,
}

/// <summary>Marks an entity whose components are replicated, and the template of such entities.</summary>
public struct Replicated : IComponent
{
    /// <summary>Hash of the template's name; 0 for entities that are part of the level.</summary>
    public int Origin;
    public ReplicaKind Kind;

    /// <summary>The entity's id. It is empty until the server has set it.</summary>
    public ReplicaId Name;

    public static Replicated Template(string name, ReplicaKind kind) =>
        new() { Origin = (int)Hash128.Of(name).Low | 1, Kind = kind };

    public static ReplicaId NameOf(World world, Entity entity) =>
        entity.IsNull ? default
        : world.TryGet(entity, out Replicated replicated) ? replicated.Name
        : world.TryGet(entity, out PrePlacedIndex placed) ? ReplicaId.Placed(placed.Value)
        : default;
}
