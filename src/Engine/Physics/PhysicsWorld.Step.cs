/*
 * Advances the moving bodies by one tick, then records which bodies touched. Step lets Move update
 * each simulated mover's velocity and pose, with Bounce sweeping the solid ones that have mass,
 * and the results go straight into the components. It then places the new poses in the moving
 * tree, and FindTouches searches along each body's path, so events reflect the finished movement.
 * Refresh has to run first, since it fills movers, bodies and the two counts. Both phases share
 * one search object, so its results must be read before the next search is prepared.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Entities;
using Engine.Maths;
using Engine.Transforms;

namespace Engine.Physics;

public sealed partial class PhysicsWorld
{
    /// <summary>Distance that loose bodies keep from what they touch, in metres.</summary>
    const float Skin = 0.005f;
    /// <summary>
    /// Ends the loop in Bounce even when time does not: a hit closer than the skin gives a share of
    /// 0 and uses up no time.
    /// </summary>
    const int MaxBounces = 4;

    readonly List<TriggerEvent> triggerEvents = [];
    readonly List<CollisionEvent> collisionEvents = [];

    /// <summary>Moves the bodies that have a velocity, and then finds all contacts. Everything that lasts from tick to
    /// tick is in the components.</summary>
    internal void Step(World world, Vector3 gravity, float deltaTime)
    {
        var moving = movers.AsSpan(0, bodyCount - staticCount);
        var moved = false;
        // Poses change only in movers here, so each sweep meets the other bodies where they stood
        // before the step. Velocities are read live, so a push still affects a body that comes
        // later in this loop.
        foreach (ref var mover in moving)
            if (mover.IsSimulated)
                moved |= Move(world, ref mover, gravity, deltaTime);
        // The searches below read bodies and the moving tree, which still hold the old poses until
        // this call.
        if (moved)
            PlaceMovers();

        triggerEvents.Clear();
        collisionEvents.Clear();
        for (var i = 0; i < moving.Length; i++)
            if (moving[i].IsSimulated)
                FindTouches(moving[i], staticCount + i);
        // DropRepeated compares only neighbours, so sorting has to come first.
        triggerEvents.Sort(TriggerOrder);
        collisionEvents.Sort(CollisionOrder);
        DropRepeated(triggerEvents, TriggerOrder);
        DropRepeated(collisionEvents, CollisionOrder);
    }

    bool Move(World world, ref Mover mover, Vector3 gravity, float deltaTime)
    {
        var entity = mover.Body.Entity;
        ref var velocity = ref world.Get<PhysicsVelocity>(entity);
        var pull =
            world.TryGet(entity, out GravityFactor factor) ? factor.Value
            : mover.HasMass ? 1
            : 0;
        // Velocity changes before position, so the movement already includes this tick's gravity.
        // From rest, with a pull of 1, gravity of -9.81 and a deltaTime of 0.02, the speed becomes
        // -0.196 and the body falls about 0.004 m.
        velocity.Linear += gravity * (pull * deltaTime);
        // A body with a parent stops here, because its pose is in world space and LocalTransform
        // would take it as relative to the parent. Its velocity keeps the gravity added above.
        if (velocity.Linear == Vector3.Zero && velocity.Angular == Vector3.Zero || world.Has<Parent>(entity))
            return false;

        ref var pose = ref mover.Body.WorldFromBody;
        var start = pose.pos;
        if (mover.HasMass && mover.Body.Collider.Material.IsSolid)
            Bounce(world, ref mover, ref velocity, deltaTime);
        else
            pose.pos += velocity.Linear * deltaTime;
        // The straight line from start to end, even if the body bounced in between. FindTouches
        // sweeps along this line.
        mover.Movement = pose.pos - start;
        var turn = velocity.Angular.Length() * deltaTime;
        // Also keeps Normalize from dividing by a length of zero.
        if (turn > 1e-6f)
        {
            // Multiplied from the left, the new turn acts around the world's axes and not the
            // body's own.
            var step = Rotations.About(Vector3.Normalize(velocity.Angular), turn);
            pose.rot = Quaternion.Normalize(step * pose.rot);
        }
        ref var transform = ref world.Get<LocalTransform>(entity);
        transform.Position = pose.pos;
        transform.Rotation = pose.rot;
        return true;
    }

    /// <summary>Moves a loose body until it hits something. There it bounces or slides, and pushes the other
    /// body.</summary>
    void Bounce(World world, ref Mover mover, ref PhysicsVelocity velocity, float deltaTime)
    {
        ref var pose = ref mover.Body.WorldFromBody;
        var remainingTime = deltaTime;
        for (var bounce = 0; bounce < MaxBounces && remainingTime > 0; bounce++)
        {
            var movement = velocity.Linear * remainingTime;
            var length = movement.Length();
            if (length < 1e-6f)
                return;
            // The sweep reaches one skin beyond the movement, to notice surfaces that the body
            // would end up too close to. The hit's fraction therefore refers to length + Skin.
            if (!SweepHits(mover.Body, movement * ((length + Skin) / length), out var hit))
            {
                pose.pos += movement;
                return;
            }
            // Converts the fraction back to a share of the movement and stops one skin earlier.
            // With a length of 0.1 and a fraction of 0.5, the hit is at 0.0525 m, the body moves
            // 0.0475 m, and the share is 0.475. A hit within the skin would give a negative share,
            // hence the clamp.
            var share = Math.Clamp((hit.Fraction * (length + Skin) - Skin) / length, 0, 1);
            pose.pos += movement * share;
            remainingTime *= 1 - share;

            var material = mover.Body.Collider.Material;
            var other = world.TryGet(hit.Entity, out PhysicsVelocity moving) ? moving.Linear : Vector3.Zero;
            // Closing speed along the normal, positive when the two approach. If they don't, the
            // velocity stays as it is, and a body that already touches is only lifted off by one
            // skin.
            var into = -Vector3.Dot(velocity.Linear - other, hit.Normal);
            if (into > 0)
            {
                // The mover takes the whole change unless the other body can be pushed. With
                // masses 1 and 3 the inverses are 1 and 1/3, so the mover takes 0.75 of the
                // closing speed and the other body 0.25.
                var weight = 1f;
                if (world.TryGet(hit.Entity, out PhysicsMass mass) && mass.Inverse > 0)
                {
                    var own = world.Get<PhysicsMass>(mover.Body.Entity).Inverse;
                    weight = own / (own + mass.Inverse);
                    world.Get<PhysicsVelocity>(hit.Entity).Linear -= hit.Normal * (into * (1 - weight));
                }
                // Slow contacts don't spring back, so a resting body isn't thrown up again by the
                // little speed that gravity adds in each tick.
                var spring = into > 0.5f ? MathF.Max(material.Restitution, hit.Material.Restitution) : 0;
                velocity.Linear += hit.Normal * (into * weight * (1 + spring));
                var slide = velocity.Linear - other - hit.Normal * Vector3.Dot(velocity.Linear - other, hit.Normal);
                var speed = slide.Length();
                // Friction grows with the closing speed but can at most stop the slide, never
                // reverse it. With both frictions at 0.5 and a closing speed of 4, the grip is 2:
                // a slide of 5 drops to 3, and a slide of 1 ends.
                var grip = MathF.Sqrt(material.Friction * hit.Material.Friction) * into;
                if (speed > 1e-6f)
                    velocity.Linear -= slide * MathF.Min(1, grip / speed);

                // A sphere rolls on. Other bodies lose rotation when they touch something.
                velocity.Angular =
                    mover.Body.Collider.Type == ColliderType.Sphere
                        ? Vector3.Cross(hit.Normal, slide) / (mover.Body.Collider.radius * mover.Body.Scale)
                        : velocity.Angular * 0.8f;
            }
            else if (hit.Fraction == 0)
                pose.pos += hit.Normal * Skin;
        }
    }

    /// <summary>
    /// Sweeps each solid part on its own and keeps the lowest fraction; on a tie the earlier part
    /// wins. Mesh parts are not swept, so a body made only of them moves on unhindered.
    /// </summary>
    bool SweepHits(in RigidBody body, Vector3 movement, out Found hit)
    {
        hit = default;
        var parts = body.Collider.Type == ColliderType.Compound ? body.Collider.Children.Length : 1;
        for (var i = 0; i < parts; i++)
        {
            var (part, partPose, _) = PartOf(body, i);
            if (!part.Material.IsSolid || part.Type == ColliderType.Mesh)
                continue;
            search
                .Cast(
                    movement,
                    part.radius * body.Scale,
                    part.Filter,
                    QueryInteraction.IgnoreTriggers,
                    SearchMode.Closest
                )
                .Except(body.Entity)
                .Shape(part, partPose, body.Scale);
            if (Run(search) && (hit.Entity.IsNull || search.Best.Fraction < hit.Fraction))
                hit = search.Best;
        }
        return !hit.Entity.IsNull;
    }

    static (Collider part, RigidTransform partPose, ColliderKey key) PartOf(in RigidBody body, int index)
    {
        if (body.Collider.Type != ColliderType.Compound)
            return (body.Collider, body.WorldFromBody, ColliderKey.Empty);
        // The rigid pose carries no scale, so the child's offset is scaled here: at scale 2, an
        // offset of 0.5 becomes 1.
        ref readonly var child = ref body.Collider.Children[index];
        return (
            child.Collider,
            body.WorldFromBody.Apply(child.Pose with { pos = child.Pose.pos * body.Scale }),
            ColliderKey.Child(index)
        );
    }

    /// <summary>Finds everything that a body touched while it moved in this step, if one of the two raises
    /// events.</summary>
    void FindTouches(in Mover mover, int index)
    {
        var body = mover.Body;
        var parts = body.Collider.Type == ColliderType.Compound ? body.Collider.Children.Length : 1;
        for (var i = 0; i < parts; i++)
        {
            var (part, partPose, key) = PartOf(body, i);
            if (part.Material.CollisionResponse == CollisionResponse.None || part.Type == ColliderType.Mesh)
                continue;
            if (mover.Movement == Vector3.Zero)
                search.Near(part.radius * body.Scale, 0, part.Filter, QueryInteraction.Default, SearchMode.All);
            else
            {
                // The pose is already the one after the step, so the sweep starts back where the
                // movement began. It uses the final rotation all along.
                partPose.pos -= mover.Movement;
                search.Cast(
                    mover.Movement,
                    part.radius * body.Scale,
                    part.Filter,
                    QueryInteraction.Default,
                    SearchMode.All
                );
            }
            // A part that raises nothing itself only matters where the other side does.
            if (part.Material.CollisionResponse == CollisionResponse.Collide)
                search.OnlyRaising();
            if (!Run(search.Except(body.Entity).Shape(part, partPose, body.Scale)))
                continue;
            foreach (ref readonly var hit in CollectionsMarshal.AsSpan(search.Hits))
                AddEvent(mover, index, part, key, hit);
        }
    }

    void AddEvent(in Mover mover, int index, Collider part, ColliderKey key, in Found hit)
    {
        // Both bodies of a pair may report the contact, so a fixed order by entity makes the two
        // reports equal. The normal is turned along with it. A collision without a trigger also
        // needs a body with mass on either side.
        var first = mover.Body.Entity.CompareTo(hit.Entity) < 0;
        if (part.Material.IsTrigger || hit.Material.IsTrigger)
            triggerEvents.Add(
                new TriggerEvent
                {
                    EntityA = first ? mover.Body.Entity : hit.Entity,
                    EntityB = first ? hit.Entity : mover.Body.Entity,
                    BodyIndexA = first ? index : hit.Body,
                    BodyIndexB = first ? hit.Body : index,
                    ColliderKeyA = first ? key : hit.Key,
                    ColliderKeyB = first ? hit.Key : key,
                }
            );
        else if (mover.HasMass || hit.Body >= staticCount && movers[hit.Body - staticCount].HasMass)
            collisionEvents.Add(
                new CollisionEvent
                {
                    EntityA = first ? mover.Body.Entity : hit.Entity,
                    EntityB = first ? hit.Entity : mover.Body.Entity,
                    BodyIndexA = first ? index : hit.Body,
                    BodyIndexB = first ? hit.Body : index,
                    ColliderKeyA = first ? key : hit.Key,
                    ColliderKeyB = first ? hit.Key : key,
                    Position = hit.Position,
                    Normal = first ? hit.Normal : -hit.Normal,
                }
            );
    }

    static readonly Comparison<TriggerEvent> TriggerOrder = (a, b) =>
        Compare(
            a.EntityA,
            b.EntityA,
            a.EntityB,
            b.EntityB,
            a.ColliderKeyA,
            b.ColliderKeyA,
            a.ColliderKeyB,
            b.ColliderKeyB
        );

    static readonly Comparison<CollisionEvent> CollisionOrder = (a, b) =>
        Compare(
            a.EntityA,
            b.EntityA,
            a.EntityB,
            b.EntityB,
            a.ColliderKeyA,
            b.ColliderKeyA,
            a.ColliderKeyB,
            b.ColliderKeyB
        );

    /// <summary>
    /// Compares entity A, entity B, then the two keys. Position and normal don't count, so contacts
    /// between the same two parts are equal.
    /// </summary>
    static int Compare(
        Entity a1,
        Entity a2,
        Entity b1,
        Entity b2,
        ColliderKey k1,
        ColliderKey k2,
        ColliderKey l1,
        ColliderKey l2
    ) =>
        a1 != a2 ? a1.CompareTo(a2)
        : b1 != b2 ? b1.CompareTo(b2)
        : k1 != k2 ? k1.CompareTo(k2)
        : l1.CompareTo(l2);

    /// <summary>Removes duplicate events, since two moving bodies find each other.</summary>
    static void DropRepeated<T>(List<T> events, Comparison<T> order)
    {
        // With an empty list, the count passed to RemoveRange below would be -1.
        if (events.Count < 2)
            return;
        // Number of events kept so far, and the next slot to write. For A, A, B it ends at 2, and
        // the last slot is cut off.
        var kept = 1;
        for (var i = 1; i < events.Count; i++)
            if (order(events[kept - 1], events[i]) != 0)
                events[kept++] = events[i];
        events.RemoveRange(kept, events.Count - kept);
    }
}
