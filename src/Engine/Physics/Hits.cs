using System.Numerics;
using Engine.Entities;

namespace Engine.Physics;

/// <summary>Identifies the part of a collider that was touched: the child of a compound and, within a mesh, the
/// triangle. The default value is the first child and the first triangle. A collider without parts has the key
/// <see cref="Empty"/>.</summary>
public struct ColliderKey(uint value) : IEquatable<ColliderKey>, IComparable<ColliderKey>
{
    internal const int TriangleBits = 20;
    internal const int MaxChildren = 1 << 32 - TriangleBits;
    const uint NoTriangle = (1u << TriangleBits) - 1,
        NoChild = uint.MaxValue >> TriangleBits;

    public uint Value = value;

    public static ColliderKey Empty => new(uint.MaxValue);

    /// <summary>The key of a whole child of a compound.</summary>
    public static ColliderKey Child(int child) => new((uint)child << TriangleBits | NoTriangle);

    internal readonly ColliderKey WithTriangle(int triangle) => new(Value & ~NoTriangle | (uint)triangle);

    /// <summary>Index among the children of a compound, or -1.</summary>
    public readonly int ChildIndex => Value >> TriangleBits == NoChild ? -1 : (int)(Value >> TriangleBits);

    /// <summary>The key without the triangle, as <see cref="ColliderKeyEntityPair"/> contains it.</summary>
    public readonly ColliderKey WholeChild => new(Value | NoTriangle);

    public readonly bool Equals(ColliderKey other) => Value == other.Value;

    public override readonly bool Equals(object? other) => other is ColliderKey key && Equals(key);

    public override readonly int GetHashCode() => (int)Value;

    public readonly int CompareTo(ColliderKey other) => Value.CompareTo(other.Value);

    public override readonly string ToString() =>
        Value == uint.MaxValue ? "whole" : $"{ChildIndex}/{Value & NoTriangle}";

    public static bool operator ==(ColliderKey a, ColliderKey b) => a.Value == b.Value;

    public static bool operator !=(ColliderKey a, ColliderKey b) => a.Value != b.Value;
}

/// <summary>Whether a query also finds trigger colliders.</summary>
public enum QueryInteraction : byte
{
    Default,
    IgnoreTriggers,
}

public struct RayHit
{
    /// <summary>Position of the hit along the ray, from 0 to 1.</summary>
    public float Fraction;

    /// <summary>Index of the body. It is only valid in this tick.</summary>
    public int RigidBodyIndex;
    public ColliderKey ColliderKey;
    public PhysicsMaterial Material;
    public Entity Entity;
    public Vector3 Position;
    public Vector3 SurfaceNormal;
}

public struct ColliderCastHit
{
    /// <summary>How far the shape moved before the hit, from 0 to 1; 0 if it touches at the start.</summary>
    public float Fraction;

    /// <summary>Index of the body. It is only valid in this tick.</summary>
    public int RigidBodyIndex;
    public ColliderKey ColliderKey;
    public PhysicsMaterial Material;
    public Entity Entity;

    /// <summary>The point where the body was touched.</summary>
    public Vector3 Position;

    /// <summary>Points away from the body that was hit.</summary>
    public Vector3 SurfaceNormal;
    public ColliderKey QueryColliderKey;
}

public struct DistanceHit
{
    /// <summary>The distance in metres, below 0 for an overlap.</summary>
    public float Fraction;

    /// <summary>Index of the body. It is only valid in this tick.</summary>
    public int RigidBodyIndex;
    public ColliderKey ColliderKey;
    public PhysicsMaterial Material;
    public Entity Entity;

    /// <summary>The point of the body that is closest to the query's shape.</summary>
    public Vector3 Position;

    /// <summary>Points away from the body that was found.</summary>
    public Vector3 SurfaceNormal;
    public ColliderKey QueryColliderKey;

    public readonly float Distance => Fraction;
}
