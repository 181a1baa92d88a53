using System.Numerics;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Physics;

/// <summary>One body of the physics world.</summary>
public struct RigidBody
{
    public Entity Entity;
    public Collider Collider;
    public RigidTransform WorldFromBody;
    public float Scale;
}

/// <summary>All bodies of this tick and the questions one can ask of them. One a world. It is a cache: the truth lies in
/// the components, and <see cref="PhysicsWorldSystem"/> brings it up to date first thing in every tick. Nothing here
/// allocates once the lists have grown, and hits come in the same order on every machine: by body, then by key.
/// A direction need not be normalised. Shapes that touch at the start are hit with fraction 0.</summary>
public sealed partial class PhysicsWorld : IComponent
{
    readonly Dictionary<Entity, int> indexes = [];
    RigidBody[] bodies = new RigidBody[64];
    TriggerEvent[] triggerEvents = new TriggerEvent[16];
    CollisionEvent[] collisionEvents = new CollisionEvent[16];
    int bodyCount = 0, triggerCount = 0, collisionCount = 0;

    public int BodyCount => bodyCount;

    /// <summary>Bodies are in the order of their entities' query; an index is good for this tick only.</summary>
    public ref readonly RigidBody Body(int index) => ref bodies[index];
    public ReadOnlySpan<RigidBody> Bodies => bodies.AsSpan(0, bodyCount);

    /// <summary>Index of an entity's body, or -1.</summary>
    public int IndexOf(Entity entity) => indexes.TryGetValue(entity, out var index) ? index : -1;

    /// <summary>What touched in this tick's step, sorted by entity.</summary>
    public ReadOnlySpan<TriggerEvent> TriggerEvents => triggerEvents.AsSpan(0, triggerCount);
    public ReadOnlySpan<CollisionEvent> CollisionEvents => collisionEvents.AsSpan(0, collisionCount);

    /// <summary>The closest hit of a ray.</summary>
    public bool CastRay(Vector3 start, Vector3 end, in CollisionFilter filter, out RayHit hit,
        QueryInteraction interaction = QueryInteraction.Default) => throw new NotImplementedException();

    /// <summary>Whether a ray hits anything.</summary>
    public bool CastRay(Vector3 start, Vector3 end, in CollisionFilter filter,
        QueryInteraction interaction = QueryInteraction.Default) => throw new NotImplementedException();

    /// <summary>Appends all hits of a ray.</summary>
    public bool CastRay(Vector3 start, Vector3 end, in CollisionFilter filter, List<RayHit> hits,
        QueryInteraction interaction = QueryInteraction.Default) => throw new NotImplementedException();

    /// <summary>The closest hit of a capsule that moves without turning.</summary>
    public bool CastCapsule(Vector3 point1, Vector3 point2, float radius, Vector3 direction, float distance,
        in CollisionFilter filter, out ColliderCastHit hit, QueryInteraction interaction = QueryInteraction.Default) =>
        throw new NotImplementedException();

    /// <summary>Whether the capsule hits anything on its way.</summary>
    public bool CastCapsule(Vector3 point1, Vector3 point2, float radius, Vector3 direction, float distance,
        in CollisionFilter filter, QueryInteraction interaction = QueryInteraction.Default) => throw new NotImplementedException();

    /// <summary>Appends every hit on the capsule's way.</summary>
    public bool CastCapsule(Vector3 point1, Vector3 point2, float radius, Vector3 direction, float distance,
        in CollisionFilter filter, List<ColliderCastHit> hits, QueryInteraction interaction = QueryInteraction.Default) =>
        throw new NotImplementedException();

    /// <summary>Appends whatever touches a sphere: the closest point of each part and its distance to the sphere's
    /// centre.</summary>
    public bool OverlapSphere(Vector3 center, float radius, in CollisionFilter filter, List<DistanceHit> hits,
        QueryInteraction interaction = QueryInteraction.Default) => throw new NotImplementedException();

    public bool OverlapSphere(Vector3 center, float radius, in CollisionFilter filter,
        QueryInteraction interaction = QueryInteraction.Default) => throw new NotImplementedException();

    /// <summary>Appends whatever touches a capsule; distances are to the capsule's surface.</summary>
    public bool OverlapCapsule(Vector3 point1, Vector3 point2, float radius, in CollisionFilter filter, List<DistanceHit> hits,
        QueryInteraction interaction = QueryInteraction.Default) => throw new NotImplementedException();

    public bool OverlapCapsule(Vector3 point1, Vector3 point2, float radius, in CollisionFilter filter,
        QueryInteraction interaction = QueryInteraction.Default) => throw new NotImplementedException();

    /// <summary>Appends whatever touches a box.</summary>
    public bool OverlapBox(Vector3 center, Quaternion orientation, Vector3 halfExtents, in CollisionFilter filter,
        List<DistanceHit> hits, QueryInteraction interaction = QueryInteraction.Default) => throw new NotImplementedException();

    public bool OverlapBox(Vector3 center, Quaternion orientation, Vector3 halfExtents, in CollisionFilter filter,
        QueryInteraction interaction = QueryInteraction.Default) => throw new NotImplementedException();

    /// <summary>The surface point closest to a point, within a distance.</summary>
    public bool ClosestPoint(Vector3 point, float maxDistance, in CollisionFilter filter, out DistanceHit hit,
        QueryInteraction interaction = QueryInteraction.Default) => throw new NotImplementedException();
}
