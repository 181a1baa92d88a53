using System.Numerics;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Physics;

public enum ColliderType : byte
{
    Sphere,
    Capsule,
    Convex,
    Mesh,
    Compound,
}

/// <summary>A part of a compound collider, and the entity that it came from.</summary>
public struct CompoundChild(Collider collider, in RigidTransform pose, Entity entity = default)
{
    public Collider Collider = collider;
    public RigidTransform Pose = pose;
    public Entity Entity = entity;
}

/// <summary>The solid shape of a body. Several entities can share it. The shape never changes, but the filter and the
/// material can be set, and apply from the next query on.</summary>
public sealed class Collider
{
    CollisionFilter filter;
    PhysicsMaterial material;
    CompoundChild[] children = [];
    internal Vector3[] points = [];
    internal float radius;
    internal Hull? hull;
    internal TriangleMesh? mesh;
    internal BoundsTree? tree;

    public ColliderType Type { get; private init; }

    /// <summary>The only entity that uses this collider; null if it is shared.</summary>
    public Entity Owner { get; private init; }

    /// <summary>The bounds of the collider in its own space.</summary>
    public Aabb Bounds { get; private init; }

    /// <summary>The parts of a compound. The part at index i has the key <c>ColliderKey.Child(i)</c>.</summary>
    public ReadOnlySpan<CompoundChild> Children => children;

    /// <summary>The filter. On a compound, setting it sets that of all parts; reading it returns one that fits whatever
    /// any part fits.</summary>
    public CollisionFilter Filter
    {
        get => filter;
        set
        {
            filter = value;
            foreach (var child in children)
                child.Collider.Filter = value;
        }
    }

    /// <summary>The material. On a compound, setting it sets that of all parts.</summary>
    public PhysicsMaterial Material
    {
        get => material;
        set
        {
            material = value;
            foreach (var child in children)
                child.Collider.Material = value;
        }
    }

    public static Collider Sphere(
        in SphereGeometry sphere,
        CollisionFilter? filter = null,
        PhysicsMaterial? material = null
    ) => Round([sphere.Center], sphere.Radius, filter, material);

    public static Collider Capsule(
        in CapsuleGeometry capsule,
        CollisionFilter? filter = null,
        PhysicsMaterial? material = null
    ) => Round([capsule.Vertex0, capsule.Vertex1], capsule.Radius, filter, material);

    public static Collider Box(in BoxGeometry box, CollisionFilter? filter = null, PhysicsMaterial? material = null) =>
        Solid(Hull.Box(box), filter, material);

    public static Collider Cylinder(
        in CylinderGeometry cylinder,
        CollisionFilter? filter = null,
        PhysicsMaterial? material = null
    ) => Solid(Hull.Cylinder(cylinder), filter, material);

    /// <summary>The convex hull of some points.</summary>
    public static Collider Convex(
        ReadOnlySpan<Vector3> points,
        CollisionFilter? filter = null,
        PhysicsMaterial? material = null
    ) => Solid(Hull.Around(points), filter, material);

    /// <summary>A mesh of triangles, with three indexes for each. Both sides are solid.</summary>
    public static Collider Mesh(
        ReadOnlySpan<Vector3> vertices,
        ReadOnlySpan<int> indexes,
        CollisionFilter? filter = null,
        PhysicsMaterial? material = null
    )
    {
        var mesh = new TriangleMesh(vertices, indexes);
        return new Collider
        {
            Type = ColliderType.Mesh,
            mesh = mesh,
            Bounds = mesh.Tree.Bounds,
            filter = filter ?? CollisionFilter.Default,
            material = material ?? PhysicsMaterial.Default,
        };
    }

    /// <summary>Several colliders that move together. Parts that are compounds themselves are replaced by their parts.
    /// All parts are copied, so that each has its own filter and material.</summary>
    public static Collider Compound(params ReadOnlySpan<CompoundChild> parts)
    {
        var flat = new List<CompoundChild>();
        foreach (var part in parts)
            if (part.Collider.Type != ColliderType.Compound)
                flat.Add(part with { Collider = part.Collider.Clone(default) });
            else
                foreach (var inner in part.Collider.children)
                    flat.Add(
                        new CompoundChild(
                            inner.Collider.Clone(default),
                            part.Pose.Apply(inner.Pose),
                            inner.Entity.IsNull ? part.Entity : inner.Entity
                        )
                    );
        return OfParts([.. flat], default);
    }

    /// <summary>A copy with its own filters and materials. The shape is shared.</summary>
    public Collider Clone(Entity owner)
    {
        if (Type == ColliderType.Compound)
            return OfParts(
                [.. children.Select(child => child with { Collider = child.Collider.Clone(default) })],
                owner
            );
        return new Collider
        {
            Type = Type,
            Owner = owner,
            Bounds = Bounds,
            points = points,
            radius = radius,
            hull = hull,
            mesh = mesh,
            filter = filter,
            material = material,
        };
    }

    /// <summary>Changes how a part of a compound reacts when it is touched, and updates the filter of the
    /// compound.</summary>
    public void SetResponse(ColliderKey key, CollisionResponse response)
    {
        var part = key.ChildIndex >= 0 && key.ChildIndex < children.Length ? children[key.ChildIndex].Collider : this;
        part.material.CollisionResponse = response;
        if (part != this)
            filter = FilterOf(children);
    }

    /// <summary>Changes what a part of a compound collides with, and updates the filter of the compound.</summary>
    public void SetFilter(ColliderKey key, CollisionFilter value)
    {
        var part = Part(key);
        part.filter = value;
        if (part != this)
            filter = FilterOf(children);
    }

    /// <summary>The part with a key, or the collider itself if it has no parts.</summary>
    public Collider Part(ColliderKey key) =>
        key.ChildIndex >= 0 && key.ChildIndex < children.Length ? children[key.ChildIndex].Collider : this;

    /// <summary>The axis-aligned bounds of the collider at a pose.</summary>
    public Aabb BoundsAt(in RigidTransform pose, float scale = 1)
    {
        var turn = Matrix4x4.CreateFromQuaternion(pose.rot);
        var half = Bounds.Extents * (0.5f * MathF.Abs(scale));
        var reach = new Vector3(
            MathF.Abs(turn.M11) * half.X + MathF.Abs(turn.M21) * half.Y + MathF.Abs(turn.M31) * half.Z,
            MathF.Abs(turn.M12) * half.X + MathF.Abs(turn.M22) * half.Y + MathF.Abs(turn.M32) * half.Z,
            MathF.Abs(turn.M13) * half.X + MathF.Abs(turn.M23) * half.Y + MathF.Abs(turn.M33) * half.Z
        );
        var center = pose.Apply(Bounds.Center * scale);
        return new Aabb(center - reach, center + reach);
    }

    static Collider Round(Vector3[] points, float radius, CollisionFilter? filter, PhysicsMaterial? material)
    {
        var bounds = Aabb.Empty;
        foreach (var point in points)
            bounds = bounds.Including(point);
        return new Collider
        {
            Type = points.Length == 1 ? ColliderType.Sphere : ColliderType.Capsule,
            points = points,
            radius = radius,
            Bounds = bounds.Expanded(radius),
            filter = filter ?? CollisionFilter.Default,
            material = material ?? PhysicsMaterial.Default,
        };
    }

    static Collider Solid(Hull hull, CollisionFilter? filter, PhysicsMaterial? material) =>
        new()
        {
            Type = ColliderType.Convex,
            hull = hull,
            Bounds = hull.Bounds,
            filter = filter ?? CollisionFilter.Default,
            material = material ?? PhysicsMaterial.Default,
        };

    static Collider OfParts(CompoundChild[] parts, Entity owner)
    {
        if (parts.Length >= ColliderKey.MaxChildren)
            throw new ArgumentException($"A compound collider can't have {parts.Length} parts.");
        var tree = new BoundsTree([.. parts.Select(part => part.Collider.BoundsAt(part.Pose))]);
        return new Collider
        {
            Type = ColliderType.Compound,
            Owner = owner,
            children = parts,
            tree = tree,
            Bounds = tree.Bounds,
            filter = FilterOf(parts),
            material = parts.Length > 0 ? parts[0].Collider.material : PhysicsMaterial.Default,
        };
    }

    static CollisionFilter FilterOf(CompoundChild[] parts)
    {
        var all = default(CollisionFilter);
        var first = true;
        foreach (var part in parts)
        {
            if (part.Collider.material.CollisionResponse == CollisionResponse.None)
                continue;
            all = first ? part.Collider.filter : CollisionFilter.Union(all, part.Collider.filter);
            first = false;
        }
        return all;
    }
}
