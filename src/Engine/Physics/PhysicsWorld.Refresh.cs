using System.Numerics;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Physics;

public sealed partial class PhysicsWorld
{
    /// <summary>A body that can move, with the data that the step needs.</summary>
    struct Mover
    {
        public RigidBody Body;

        /// <summary>True if the body has a <see cref="PhysicsVelocity"/> and takes part in this tick. Only then it can
        /// move and raise events.</summary>
        public bool IsSimulated;
        public bool HasMass;

        /// <summary>How far the body moved in this step.</summary>
        public Vector3 Movement;
    }

    /// <summary>Bodies without a velocity that have been moved. They count as moving from then on.</summary>
    readonly HashSet<Entity> displaced = [];
    Query? query;
    Mover[] movers = new Mover[64];
    Aabb[] boxes = new Aabb[64];

    /// <summary>Reads all bodies from the components. The tree of the static bodies is only rebuilt when one of them
    /// was added, removed or moved.</summary>
    public void Refresh(World world)
    {
        var newStaticCount = 0;
        var moving = 0;
        var changed = false;
        if (query?.World != world)
            query = world.Query<PhysicsCollider, LocalTransform>();
        foreach (var chunk in query.Chunks)
        {
            var entities = chunk.Entities;
            var colliders = chunk.Span<PhysicsCollider>();
            var transforms = chunk.Span<LocalTransform>();
            var hasVelocity = chunk.Has<PhysicsVelocity>();
            var hasMass = chunk.Has<PhysicsMass>();
            var hasParent = chunk.Has<Parent>();
            for (var row = 0; row < entities.Length; row++)
            {
                if (colliders[row].Value is not { } collider)
                    continue;
                var transform = hasParent ? world.WorldTransform(entities[row]) : transforms[row];

                // A single body with an invalid position would make the tree miss others.
                if (
                    !(
                        transform.Scale > 0
                        && float.IsFinite(transform.Position.LengthSquared() + transform.Rotation.LengthSquared())
                    )
                )
                    continue;
                var body = new RigidBody
                {
                    Entity = entities[row],
                    Collider = collider,
                    WorldFromBody = transform.Rigid,
                    Scale = transform.Scale,
                };
                if (!hasVelocity && (displaced.Count == 0 || !displaced.Contains(body.Entity)))
                {
                    if (newStaticCount == bodies.Length)
                        Array.Resize(ref bodies, newStaticCount * 2);
                    ref var old = ref bodies[newStaticCount];
                    if (newStaticCount < staticCount && old.Entity == body.Entity && !HasSameTransform(old, body))
                        displaced.Add(body.Entity);
                    else
                    {
                        changed |=
                            newStaticCount >= staticCount || old.Entity != body.Entity || old.Collider != collider;
                        old = body;
                        newStaticCount++;
                        continue;
                    }
                }
                if (moving == movers.Length)
                    Array.Resize(ref movers, moving * 2);
                movers[moving++] = new Mover
                {
                    Body = body,
                    HasMass = hasVelocity && hasMass,
                    IsSimulated = hasVelocity && (!chunk.Has<Simulate>() || chunk[row].IsEnabled<Simulate>()),
                };
            }
        }
        if (changed || newStaticCount != staticCount)
        {
            staticCount = newStaticCount;
            Build(staticTree, 0, newStaticCount);
            Forget(world);
        }
        bodyCount = newStaticCount + moving;
        if (bodies.Length < bodyCount)
            Array.Resize(ref bodies, Math.Max(bodyCount, bodies.Length * 2));
        PlaceMovers();
    }

    void PlaceMovers()
    {
        for (var i = staticCount; i < bodyCount; i++)
            bodies[i] = movers[i - staticCount].Body;
        Build(movingTree, staticCount, bodyCount - staticCount);
    }

    void Build(BoundsTree tree, int first, int count)
    {
        if (boxes.Length < count)
            Array.Resize(ref boxes, Math.Max(count, boxes.Length * 2));
        for (var i = 0; i < count; i++)
        {
            ref readonly var body = ref bodies[first + i];
            boxes[i] = body.Collider.BoundsAt(body.WorldFromBody, body.Scale);
        }
        tree.Build(boxes.AsSpan(0, count));
    }

    void Forget(World world)
    {
        foreach (var entity in displaced)
            if (!world.Exists(entity))
                displaced.Remove(entity);
    }

    static bool HasSameTransform(in RigidBody a, in RigidBody b) =>
        a.WorldFromBody.pos == b.WorldFromBody.pos && a.WorldFromBody.rot == b.WorldFromBody.rot && a.Scale == b.Scale;
}
