namespace Engine.Entities;

/// <summary>Identifies an entity of a world. Indexes start at 1, so the default value is the null entity. An index can
/// be reused; the version tells the new entity from the old one.</summary>
public readonly struct Entity(int index, int version) : IEquatable<Entity>, IComparable<Entity>
{
    public readonly int Index = index;
    public readonly int Version = version;

    public static Entity Null => default;

    public bool IsNull => Index == 0;

    public bool Equals(Entity other) => Index == other.Index && Version == other.Version;

    public override bool Equals(object? other) => other is Entity entity && Equals(entity);

    public override int GetHashCode() => Index * 397 ^ Version;

    public int CompareTo(Entity other) =>
        Index != other.Index ? Index.CompareTo(other.Index) : Version.CompareTo(other.Version);

    public override string ToString() => $"({Index}:{Version})";

    public static bool operator ==(Entity a, Entity b) => a.Equals(b);

    public static bool operator !=(Entity a, Entity b) => !a.Equals(b);
}
