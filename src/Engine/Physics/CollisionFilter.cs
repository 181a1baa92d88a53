namespace Engine.Physics;

/// <summary>Decides which colliders can touch. Two filters fit if each collides with a category that the other belongs
/// to. If both have the same group index, and it isn't 0, that decides instead: above 0 they always fit, below 0
/// never.</summary>
public struct CollisionFilter(uint belongsTo, uint collidesWith, int groupIndex = 0) : IEquatable<CollisionFilter>
{
    public uint BelongsTo = belongsTo;
    public uint CollidesWith = collidesWith;
    public int GroupIndex = groupIndex;

    public static CollisionFilter Default => new(uint.MaxValue, uint.MaxValue);
    public static CollisionFilter Zero => default;

    public static bool Fits(in CollisionFilter a, in CollisionFilter b) =>
        a.GroupIndex != 0 && a.GroupIndex == b.GroupIndex
            ? a.GroupIndex > 0
            : (a.BelongsTo & b.CollidesWith) != 0 && (b.BelongsTo & a.CollidesWith) != 0;

    /// <summary>A filter that fits whatever at least one of the two fits.</summary>
    public static CollisionFilter Union(in CollisionFilter a, in CollisionFilter b) =>
        new(
            a.BelongsTo | b.BelongsTo,
            a.CollidesWith | b.CollidesWith,
            a.GroupIndex == b.GroupIndex ? a.GroupIndex : 0
        );

    public readonly bool Equals(CollisionFilter other) =>
        BelongsTo == other.BelongsTo && CollidesWith == other.CollidesWith && GroupIndex == other.GroupIndex;

    public override readonly bool Equals(object? other) => other is CollisionFilter filter && Equals(filter);

    public override readonly int GetHashCode() => HashCode.Combine(BelongsTo, CollidesWith, GroupIndex);

    public static bool operator ==(in CollisionFilter a, in CollisionFilter b) => a.Equals(b);

    public static bool operator !=(in CollisionFilter a, in CollisionFilter b) => !a.Equals(b);
}

/// <summary>A set of the 32 physics categories, as bits.</summary>
public struct PhysicsCategoryTags(uint value)
{
    public uint Value = value;
}
