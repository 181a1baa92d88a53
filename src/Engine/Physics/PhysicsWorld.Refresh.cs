using System.Numerics;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Physics;

public sealed partial class PhysicsWorld
{
    /// <summary>A body that is not part of the still level, with what the step needs to know of it.</summary>
    struct Mover
    {
        public RigidBody Body;

        /// <summary>Has a <see cref="PhysicsVelocity"/> and takes part in this tick, so it may move and raise
        /// events.</summary>
        public bool Flies;
        public bool HasMass;

        /// <summary>How far it came in this step.</summary>
        public Vector3 Way;
    }

    /// <summary>Bodies without a velocity that were once seen in another place.</summary>
    readonly HashSet<Entity> displaced = [];
    Query? query;
    Mover[] movers = new Mover[64];
    Aabb[] boxes = new Aabb[64];

    /// <summary>Takes all bodies over from the components. The still ones keep their tree until one of them comes, goes
    /// or moves.</summary>
    public void Refresh(World world)
    {
        var still = 0;
        var moving = 0;
        var changed = false;
        if (query?.World != world)
            query = world.Query<PhysicsCollider, LocalTransform>();
        foreach (var chunk in query.Chunks)
        {
            var entities = chunk.Entities;
            var colliders = chunk.Span<PhysicsCollider>();
            var places = chunk.Span<LocalTransform>();
            var flies = chunk.Has<PhysicsVelocity>();
            var mass = chunk.Has<PhysicsMass>();
            var carried = chunk.Has<Parent>();
            for (var row = 0; row < entities.Length; row++)
            {
                if (colliders[row].Value is not { } collider)
                    continue;
                var place = carried ? world.WorldTransform(entities[row]) : places[row];

                // One body without a real place would hide others from the tree.
                if (
                    !(
                        place.Scale > 0
                        && float.IsFinite(place.Position.LengthSquared() + place.Rotation.LengthSquared())
                    )
                )
                    continue;
                var body = new RigidBody
                {
                    Entity = entities[row],
                    Collider = collider,
                    WorldFromBody = place.Rigid,
                    Scale = place.Scale,
                };
                if (!flies && (displaced.Count == 0 || !displaced.Contains(body.Entity)))
                {
                    if (still == bodies.Length)
                        Array.Resize(ref bodies, still * 2);
                    ref var old = ref bodies[still];
                    if (still < stillCount && old.Entity == body.Entity && !IsSamePlace(old, body))
                        displaced.Add(body.Entity);
                    else
                    {
                        changed |= still >= stillCount || old.Entity != body.Entity || old.Collider != collider;
                        old = body;
                        still++;
                        continue;
                    }
                }
                if (moving == movers.Length)
                    Array.Resize(ref movers, moving * 2);
                movers[moving++] = new Mover
                {
                    Body = body,
                    HasMass = flies && mass,
                    Flies = flies && (!chunk.Has<Simulate>() || chunk[row].IsEnabled<Simulate>()),
                };
            }
        }
        if (changed || still != stillCount)
        {
            stillCount = still;
            Build(stillTree, 0, still);
            Forget(world);
        }
        bodyCount = still + moving;
        if (bodies.Length < bodyCount)
            Array.Resize(ref bodies, Math.Max(bodyCount, bodies.Length * 2));
        PlaceMovers();
    }

    void PlaceMovers()
    {
        for (var i = stillCount; i < bodyCount; i++)
            bodies[i] = movers[i - stillCount].Body;
        Build(movingTree, stillCount, bodyCount - stillCount);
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

    static bool IsSamePlace(in RigidBody a, in RigidBody b) =>
        a.WorldFromBody.pos == b.WorldFromBody.pos && a.WorldFromBody.rot == b.WorldFromBody.rot && a.Scale == b.Scale;
}
