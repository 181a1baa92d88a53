using Engine.Entities;
using Engine.Scenes;

namespace Engine.Netcode;

/// <summary>Names an entity on all machines of a match. The server counts what it spawns from 1, and never uses a number twice; what
/// is placed in the level has a negative one.</summary>
public readonly record struct ReplicaId(int Id, NetworkTick SpawnTick = default)
{
    public static ReplicaId Placed(int index) => new(-index - 1);
}

public enum ReplicaKind : byte
{
    /// <summary>Only for clients that have the server's level.</summary>
    OfLevel,

    /// <summary>Outlasts the levels, and travels between them too.</summary>
    OfMatch,

    /// <summary>Of the level, and made by rules that clients run too: their own copy stands in until the server's comes.</summary>
    Predicted,
}

/// <summary>On an entity whose marked components travel, and on the templates of such entities.</summary>
public struct Replicated : IComponent
{
    /// <summary>Stands for the template's name; 0 for what is placed in the level.</summary>
    public int Origin;
    public ReplicaKind Kind;

    /// <summary>Empty until the server has named the entity.</summary>
    public ReplicaId Name;

    public static Replicated Template(string name, ReplicaKind kind) =>
        new() { Origin = (int)Hash128.Of(name).Low | 1, Kind = kind };

    public static ReplicaId NameOf(World world, Entity entity) =>
        entity.IsNull ? default
        : world.TryGet(entity, out Replicated replicated) ? replicated.Name
        : world.TryGet(entity, out PrePlacedIndex placed) ? ReplicaId.Placed(placed.Value)
        : default;
}
