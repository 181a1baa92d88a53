using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Physics;

/// <summary>A body of the physics world.</summary>
public struct RigidBody
{
    public Entity Entity;
    public Collider Collider;
    public RigidTransform WorldFromBody;
    public float Scale;
}

/// <summary>Singleton with all bodies of the current tick, and methods to search them. It is a cache of the components,
/// which <see cref="PhysicsWorldSystem"/> updates at the start of every tick. The methods allocate no memory once the
/// lists have grown. Hits are in the same order on every machine: the nearest first, then by entity and key. Directions
/// need not be normalised. A shape that touches something at the start hits it with the fraction 0.</summary>
public sealed partial class PhysicsWorld : IComponent
{
    readonly Search search = new();
    readonly BoundsTree staticTree = new(),
        movingTree = new();
    RigidBody[] bodies = new RigidBody[64];
    int bodyCount,
        staticCount;

    public int BodyCount => bodyCount;

    /// <summary>Index of the first body that may move. Those before it are static.</summary>
    internal int FirstMovingBody => staticCount;

    /// <summary>The body at an index. Indexes are only valid in this tick.</summary>
    public ref readonly RigidBody Body(int index) => ref bodies[index];

    public ReadOnlySpan<RigidBody> Bodies => bodies.AsSpan(0, bodyCount);

    /// <summary>The trigger events of this tick's step, sorted by entity.</summary>
    public ReadOnlySpan<TriggerEvent> TriggerEvents => CollectionsMarshal.AsSpan(triggerEvents);
    public ReadOnlySpan<CollisionEvent> CollisionEvents => CollectionsMarshal.AsSpan(collisionEvents);

    /// <summary>Finds the closest hit of a ray.</summary>
    public bool CastRay(
        Vector3 start,
        Vector3 end,
        in CollisionFilter filter,
        out RayHit hit,
        QueryInteraction interaction = QueryInteraction.Default
    )
    {
        var found = Run(search.Cast(end - start, 0, filter, interaction, SearchMode.Closest).Point(start));
        hit = found ? RayHitOf(search.Best) : default;
        return found;
    }

    /// <summary>Tells whether a ray hits anything.</summary>
    public bool CastRay(
        Vector3 start,
        Vector3 end,
        in CollisionFilter filter,
        QueryInteraction interaction = QueryInteraction.Default
    ) => Run(search.Cast(end - start, 0, filter, interaction, SearchMode.Any).Point(start));

    /// <summary>Appends all hits of a ray.</summary>
    public bool CastRay(
        Vector3 start,
        Vector3 end,
        in CollisionFilter filter,
        List<RayHit> hits,
        QueryInteraction interaction = QueryInteraction.Default
    )
    {
        var found = Run(search.Cast(end - start, 0, filter, interaction, SearchMode.All).EachTriangle().Point(start));
        foreach (ref readonly var hit in CollectionsMarshal.AsSpan(search.Hits))
            hits.Add(RayHitOf(hit));
        return found;
    }

    /// <summary>Finds the closest hit of a capsule that moves without turning.</summary>
    public bool CastCapsule(
        Vector3 point1,
        Vector3 point2,
        float radius,
        Vector3 direction,
        float distance,
        in CollisionFilter filter,
        out ColliderCastHit hit,
        QueryInteraction interaction = QueryInteraction.Default
    )
    {
        var found = Run(
            search
                .Cast(direction * distance, radius, filter, interaction, SearchMode.Closest)
                .Point(point1)
                .Point(point2)
        );
        hit = found ? CastHitOf(search.Best) : default;
        return found;
    }

    /// <summary>Tells whether a moving capsule hits anything.</summary>
    public bool CastCapsule(
        Vector3 point1,
        Vector3 point2,
        float radius,
        Vector3 direction,
        float distance,
        in CollisionFilter filter,
        QueryInteraction interaction = QueryInteraction.Default
    ) =>
        Run(search.Cast(direction * distance, radius, filter, interaction, SearchMode.Any).Point(point1).Point(point2));

    /// <summary>Appends all hits of a moving capsule. For a mesh, that is every triangle.</summary>
    public bool CastCapsule(
        Vector3 point1,
        Vector3 point2,
        float radius,
        Vector3 direction,
        float distance,
        in CollisionFilter filter,
        List<ColliderCastHit> hits,
        QueryInteraction interaction = QueryInteraction.Default
    )
    {
        var found = Run(
            search
                .Cast(direction * distance, radius, filter, interaction, SearchMode.All)
                .EachTriangle()
                .Point(point1)
                .Point(point2)
        );
        foreach (ref readonly var hit in CollectionsMarshal.AsSpan(search.Hits))
            hits.Add(CastHitOf(hit));
        return found;
    }

    /// <summary>Appends each part that overlaps a sphere, with the part's point closest to the sphere's centre, and the
    /// distance between these.</summary>
    public bool OverlapSphere(
        Vector3 center,
        float radius,
        in CollisionFilter filter,
        List<DistanceHit> hits,
        QueryInteraction interaction = QueryInteraction.Default
    ) => Collect(search.Near(0, radius, filter, interaction, SearchMode.All).Point(center), hits);

    public bool OverlapSphere(
        Vector3 center,
        float radius,
        in CollisionFilter filter,
        QueryInteraction interaction = QueryInteraction.Default
    ) => Run(search.Near(0, radius, filter, interaction, SearchMode.Any).Point(center));

    /// <summary>Appends each part that overlaps a capsule. Distances are to the capsule's surface.</summary>
    public bool OverlapCapsule(
        Vector3 point1,
        Vector3 point2,
        float radius,
        in CollisionFilter filter,
        List<DistanceHit> hits,
        QueryInteraction interaction = QueryInteraction.Default
    ) => Collect(search.Near(radius, 0, filter, interaction, SearchMode.All).Point(point1).Point(point2), hits);

    public bool OverlapCapsule(
        Vector3 point1,
        Vector3 point2,
        float radius,
        in CollisionFilter filter,
        QueryInteraction interaction = QueryInteraction.Default
    ) => Run(search.Near(radius, 0, filter, interaction, SearchMode.Any).Point(point1).Point(point2));

    /// <summary>Appends each part that overlaps a box.</summary>
    public bool OverlapBox(
        Vector3 center,
        Quaternion orientation,
        Vector3 halfExtents,
        in CollisionFilter filter,
        List<DistanceHit> hits,
        QueryInteraction interaction = QueryInteraction.Default
    ) =>
        Collect(
            search
                .Near(0, 0, filter, interaction, SearchMode.All)
                .Box(new BoxGeometry(center, halfExtents * 2, orientation)),
            hits
        );

    public bool OverlapBox(
        Vector3 center,
        Quaternion orientation,
        Vector3 halfExtents,
        in CollisionFilter filter,
        QueryInteraction interaction = QueryInteraction.Default
    ) =>
        Run(
            search
                .Near(0, 0, filter, interaction, SearchMode.Any)
                .Box(new BoxGeometry(center, halfExtents * 2, orientation))
        );

    /// <summary>Finds the point on any surface that is closest to a point, within a distance.</summary>
    public bool ClosestPoint(
        Vector3 point,
        float maxDistance,
        in CollisionFilter filter,
        out DistanceHit hit,
        QueryInteraction interaction = QueryInteraction.Default
    )
    {
        var found = Run(search.Near(0, maxDistance, filter, interaction, SearchMode.Closest).Point(point));
        hit = found ? DistanceHitOf(search.Best) : default;
        return found;
    }

    bool Collect(Search prepared, List<DistanceHit> hits)
    {
        var found = Run(prepared);
        foreach (ref readonly var hit in CollectionsMarshal.AsSpan(prepared.Hits))
            hits.Add(DistanceHitOf(hit));
        return found;
    }

    internal bool Run(Search prepared)
    {
        var box = new SweptBox(prepared.Bounds, prepared.Delta);
        var bodies = new BodyVisitor(this, prepared, staticTree, 0);
        staticTree.Walk(box, ref bodies);
        bodies = new BodyVisitor(this, prepared, movingTree, staticCount);
        movingTree.Walk(box, ref bodies);
        return prepared.Finish();
    }

    readonly struct BodyVisitor(PhysicsWorld world, Search search, BoundsTree tree, int first) : IBoundsVisitor
    {
        public float Limit => search.Limit;

        public void Visit(int item)
        {
            var index = first + tree.Order[item];
            search.Visit(index, world.bodies[index]);
        }
    }

    static RayHit RayHitOf(in Found found) =>
        new()
        {
            Fraction = found.Fraction,
            RigidBodyIndex = found.Body,
            ColliderKey = found.Key,
            Material = found.Material,
            Entity = found.Entity,
            Position = found.Position,
            SurfaceNormal = found.Normal,
        };

    static ColliderCastHit CastHitOf(in Found found) =>
        new()
        {
            Fraction = found.Fraction,
            RigidBodyIndex = found.Body,
            ColliderKey = found.Key,
            Material = found.Material,
            Entity = found.Entity,
            Position = found.Position,
            SurfaceNormal = found.Normal,
            QueryColliderKey = ColliderKey.Empty,
        };

    static DistanceHit DistanceHitOf(in Found found) =>
        new()
        {
            Fraction = found.Fraction,
            RigidBodyIndex = found.Body,
            ColliderKey = found.Key,
            Material = found.Material,
            Entity = found.Entity,
            Position = found.Position,
            SurfaceNormal = found.Normal,
            QueryColliderKey = ColliderKey.Empty,
        };
}
