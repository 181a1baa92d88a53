using System.Numerics;
using Engine.Maths;

namespace Engine.Physics;

/// <summary>An axis-aligned box.</summary>
public struct Aabb(Vector3 min, Vector3 max)
{
    public Vector3 Min = min,
        Max = max;

    /// <summary>A box that contains nothing. Including a point gives the box of only that point.</summary>
    public static Aabb Empty => new(new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));

    public readonly Vector3 Center => (Min + Max) * 0.5f;
    public readonly Vector3 Extents => Max - Min;

    public readonly Aabb Including(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));

    public readonly Aabb Including(in Aabb other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    public readonly Aabb Expanded(float by) => new(Min - new Vector3(by), Max + new Vector3(by));

    public readonly bool Overlaps(in Aabb other) =>
        Min.X <= other.Max.X
        && other.Min.X <= Max.X
        && Min.Y <= other.Max.Y
        && other.Min.Y <= Max.Y
        && Min.Z <= other.Max.Z
        && other.Min.Z <= Max.Z;
}

public struct SphereGeometry(Vector3 center, float radius)
{
    public Vector3 Center = center;
    public float Radius = radius;
}

/// <summary>All points within a radius of a line segment.</summary>
public struct CapsuleGeometry(Vector3 vertex0, Vector3 vertex1, float radius)
{
    public Vector3 Vertex0 = vertex0,
        Vertex1 = vertex1;
    public float Radius = radius;

    /// <summary>An upright capsule whose lower end is at the origin.</summary>
    public static CapsuleGeometry Standing(float height, float radius) =>
        new(new Vector3(0, radius, 0), new Vector3(0, height - radius, 0), radius);

    public readonly Vector3 Center => (Vertex0 + Vertex1) * 0.5f;

    /// <summary>Height from end to end, including the round caps.</summary>
    public readonly float Height => Vector3.Distance(Vertex0, Vertex1) + 2 * Radius;
}

public struct BoxGeometry(Vector3 center, Vector3 size, Quaternion orientation)
{
    public Vector3 Center = center,
        Size = size;
    public Quaternion Orientation = orientation;

    public BoxGeometry(Vector3 center, Vector3 size)
        : this(center, size, Quaternion.Identity) { }
}

/// <summary>A cylinder along the local Z axis of its orientation.</summary>
public struct CylinderGeometry(Vector3 center, float height, float radius, Quaternion orientation)
{
    public Vector3 Center = center;
    public Quaternion Orientation = orientation;
    public float Height = height,
        Radius = radius,
        BevelRadius;

    /// <summary>Number of sides of the prism that is used for the cylinder.</summary>
    public int SideCount = 20;

    /// <summary>An upright cylinder.</summary>
    public CylinderGeometry(Vector3 center, float height, float radius)
        : this(center, height, radius, Rotations.About(Vector3.UnitX, MathF.PI / 2)) { }
}
