/*
 * Checks collision queries, the stepping of moving bodies and how a PhysicsWorld keeps up with its
 * entities. The query tests fill a PhysicsWorld by calling Refresh themselves, through WorldOf or
 * directly. The stepping tests take a world with a PhysicsWorldSystem from Stepping, put bodies in
 * with Add and call UpdateNow once per tick of 1/60 second, then read events and components back
 * from the world. Random input is seeded, so a failure can be repeated.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Physics;
using Engine.Transforms;

namespace Engine.Tests;

public class PhysicsTests
{
    /// <summary>
    /// Two triangles for each face, in the order -z, +z, -y, +y, -x, +x. The winding makes the
    /// cross product of the edges point outwards; for 0, 2, 3 it points to -z. A new corner order
    /// in BoxOfTriangles would need new numbers here.
    /// </summary>
    static readonly int[] BoxIndexes =
    [
        0,
        2,
        3,
        0,
        3,
        1,
        4,
        5,
        7,
        4,
        7,
        6,
        0,
        1,
        5,
        0,
        5,
        4,
        2,
        6,
        7,
        2,
        7,
        3,
        0,
        4,
        6,
        0,
        6,
        2,
        1,
        3,
        7,
        1,
        7,
        5,
    ];

    public static Collider BoxOfTriangles(Vector3 size, Vector3 center = default)
    {
        var corners = new Vector3[8];
        for (var i = 0; i < 8; i++)
            corners[i] = center + size * new Vector3((i & 1) - 0.5f, (i >> 1 & 1) - 0.5f, (i >> 2) - 0.5f);
        return Collider.Mesh(corners, BoxIndexes);
    }

    static (World world, PhysicsWorld physics) WorldOf(params (Collider collider, LocalTransform transform)[] bodies)
    {
        var world = new World("Test");
        foreach (var (collider, transform) in bodies)
        {
            var entity = world.Create(transform);
            world.Add(entity, new PhysicsCollider(collider));
        }
        var physics = new PhysicsWorld();
        // Queries answer from the last refresh, so the entities must be complete before it.
        physics.Refresh(world);
        return (world, physics);
    }

    /// <summary>
    /// Each coordinate lies between -reach and reach, so the points fill a cube, not a ball. Every
    /// call draws three numbers; adding or moving one shifts all later input of the seeded test.
    /// </summary>
    static Vector3 Any(Random random, float reach) =>
        new(
            (random.NextSingle() * 2 - 1) * reach,
            (random.NextSingle() * 2 - 1) * reach,
            (random.NextSingle() * 2 - 1) * reach
        );

    /// <summary>A solid box and the same box made of triangles go through different code; all answers must
    /// agree.</summary>
    [Fact]
    public void A_box_answers_like_the_same_box_made_of_triangles()
    {
        var random = new Random(5);
        var size = new Vector3(2, 1, 3);
        for (var round = 0; round < 20; round++)
        {
            var transform = new LocalTransform(
                Any(random, 20),
                Quaternion.CreateFromYawPitchRoll(round, round * 2, round * 3),
                0.5f + round * 0.1f
            );
            var solid = WorldOf((Collider.Box(new BoxGeometry(Vector3.Zero, size)), transform)).physics;
            // The middle of the box is given as a ninth point, which the hull must swallow without
            // a change to its answers.
            var hull = WorldOf(
                (
                    Collider.Convex([
                        .. Enumerable
                            .Range(0, 8)
                            .Select(i => size * new Vector3((i & 1) - 0.5f, (i >> 1 & 1) - 0.5f, (i >> 2) - 0.5f)),
                        Vector3.Zero,
                    ]),
                    transform
                )
            ).physics;
            var mesh = WorldOf((BoxOfTriangles(size), transform)).physics;
            for (var i = 0; i < 300; i++)
            {
                // The start is clear of the box: at the largest scale, 2.4, a corner is about 4.5
                // from the middle, while the capsule reaches less than 1.4 back from its 12. The
                // end falls in or around the box, so both hits and misses can occur.
                var start = transform.Position + Vector3.Normalize(Any(random, 1)) * 12;
                var end = transform.Position + Any(random, 3) * transform.Scale;
                var turn = Quaternion.CreateFromYawPitchRoll(i, i * 2, i * 3);
                var axis = Any(random, 0.5f);
                var radius = 0.1f + random.NextSingle() * 0.4f;
                Compare(
                    solid.CastRay(start, end, CollisionFilter.Default, out var a),
                    a.Fraction,
                    a.SurfaceNormal,
                    mesh.CastRay(start, end, CollisionFilter.Default, out var b),
                    b.Fraction,
                    b.SurfaceNormal
                );
                foreach (var other in new[] { mesh, hull })
                    Compare(
                        solid.CastCapsule(
                            start - axis,
                            start + axis,
                            radius,
                            end - start,
                            1,
                            CollisionFilter.Default,
                            out var c
                        ),
                        c.Fraction,
                        c.SurfaceNormal,
                        other.CastCapsule(
                            start - axis,
                            start + axis,
                            radius,
                            end - start,
                            1,
                            CollisionFilter.Default,
                            out var d
                        ),
                        d.Fraction,
                        d.SurfaceNormal
                    );
                var center = transform.Position + Any(random, 3) * transform.Scale;
                var half = new Vector3(0.4f, 0.1f, 0.7f);
                // A mesh is only a surface, so a small box wholly inside it touches no triangle,
                // while the solid one reports an overlap. A sphere of radius 0 tells whether the
                // centre is inside, and those cases are left out. With the centre outside, an
                // overlap has to cross the surface and both must agree.
                if (!solid.OverlapSphere(center, 0, CollisionFilter.Default))
                    Assert.Equal(
                        solid.OverlapBox(center, turn, half, CollisionFilter.Default),
                        mesh.OverlapBox(center, turn, half, CollisionFilter.Default)
                    );
                // The search range of 20 covers the start distance of 12, so a point is always in
                // reach. The factor of 0.1 widens the tolerance of Compare to 5e-3 here.
                Compare(
                    solid.ClosestPoint(start, 20, CollisionFilter.Default, out var e),
                    e.Fraction * 0.1f,
                    e.SurfaceNormal,
                    mesh.ClosestPoint(start, 20, CollisionFilter.Default, out var f),
                    f.Fraction * 0.1f,
                    f.SurfaceNormal
                );
            }
        }

        static void Compare(
            bool hit,
            float fraction,
            Vector3 normal,
            bool otherHit,
            float otherFraction,
            Vector3 otherNormal
        )
        {
            // Hit and miss must match exactly, so a ray that only grazes an edge would have to be
            // judged alike by both shapes.
            Assert.Equal(hit, otherHit);
            if (!hit)
                return;
            Assert.InRange(fraction - otherFraction, -5e-4f, 5e-4f);
            // Above 0.99 means that the normals are at most about 8 degrees apart.
            Assert.True(Vector3.Dot(normal, otherNormal) > 0.99f, $"{normal} {otherNormal}");
        }
    }

    static readonly PhysicsMaterial Trigger = new(CollisionResponse.RaiseTriggerEvents);

    static (World world, PhysicsWorldSystem system) Stepping()
    {
        var world = new World("Test") { Time = new WorldTime(0, 1 / 60f) };
        return (world, world.AddSystem<PhysicsWorldSystem>());
    }

    /// <summary>
    /// Without a velocity the entity gets no PhysicsVelocity, which is how the tests place bodies
    /// that stay where they are.
    /// </summary>
    static Entity Add(World world, Collider collider, Vector3 at, Vector3? velocity = null)
    {
        var entity = world.Create(LocalTransform.At(at));
        world.Add(entity, new PhysicsCollider(collider));
        if (velocity is { } speed)
            world.Add(entity, new PhysicsVelocity(speed));
        return entity;
    }

    /// <summary>A dart of 10 cm that flies a metre a tick still touches what is thinner than that.</summary>
    [Fact]
    public void A_fast_trigger_touches_everything_on_its_path()
    {
        // At 60 metres a second the darts go from z = 10 to z = 11 in one tick. At both ends they
        // are 0.5 from the sphere at 10.5, and the radii add up to only 0.25, so nothing but a
        // check of the path between can find the touch.
        var (world, system) = Stepping();
        var target = Add(
            world,
            Collider.Compound(
                new CompoundChild(
                    Collider.Sphere(new SphereGeometry(Vector3.Zero, 0.2f)),
                    new RigidTransform(Quaternion.Identity, new Vector3(0, 5, 0))
                ),
                new CompoundChild(Collider.Sphere(new SphereGeometry(Vector3.Zero, 0.2f)), RigidTransform.Identity)
            ),
            new Vector3(0, 0, 10.5f)
        );
        var dart = Add(
            world,
            Collider.Sphere(new SphereGeometry(Vector3.Zero, 0.05f), null, Trigger),
            Vector3.Zero,
            new Vector3(0, 0, 60)
        );
        var other = Add(
            world,
            Collider.Sphere(new SphereGeometry(Vector3.Zero, 0.05f), null, Trigger),
            new Vector3(0.02f, 0, 0),
            new Vector3(0, 0, 60)
        );
        var seen = new List<(Entity, Entity, ColliderKey)>();
        for (var i = 0; i < 20; i++)
        {
            system.UpdateNow();
            foreach (var touch in world.Singleton<PhysicsWorld>().TriggerEvents)
                if (touch.EntityA == target)
                    seen.Add((touch.EntityA, touch.EntityB, touch.ColliderKeyA));
                else
                    Assert.Equal((dart, other), (touch.EntityA, touch.EntityB));
        }
        // Each dart meets the target in a single tick. The key names child 1, the sphere on the
        // path, as child 0 sits 5 metres above it.
        Assert.Equal([(target, dart, ColliderKey.Child(1)), (target, other, ColliderKey.Child(1))], seen);
        Assert.Equal(20, world.Get<LocalTransform>(dart).Position.Z, 1e-3f);
    }

    [Fact]
    public void A_loose_ball_bounces_rolls_and_comes_to_rest()
    {
        var (world, system) = Stepping();
        // The centre of the floor is half its height below zero, so its top is at y = 0.
        Add(world, BoxOfTriangles(new Vector3(20, 1, 20), new Vector3(0, -0.5f, 0)), Vector3.Zero);
        // The wall is 1 wide around x = 4, so its near face is at 3.5 and a ball of radius 0.5
        // must stop at x = 3.
        Add(world, Collider.Box(new BoxGeometry(Vector3.Zero, new Vector3(1, 4, 20))), new Vector3(4, 2, 0));
        var ball = Add(
            world,
            Collider.Sphere(new SphereGeometry(Vector3.Zero, 0.5f)),
            new Vector3(0, 3, 0),
            new Vector3(30, 0, 2)
        );
        // The darts above fly without a mass; the ball has one and is pushed back by what it hits.
        world.Add(ball, new PhysicsMass(1));
        for (var i = 0; i < 1200; i++)
        {
            system.UpdateNow();
            var at = world.Get<LocalTransform>(ball).Position;
            // Checked after every tick, so that a ball which sinks in or passes through for a
            // moment is caught. One centimetre of overlap is allowed, at a speed of half a metre a
            // tick.
            Assert.True(at.X < 3.01f && at.Y > 0.49f, $"tick {i}: {at}");
        }
        // After 1200 ticks, 20 seconds, the ball must lie one radius above the floor and hardly
        // move.
        Assert.Equal(0.5f, world.Get<LocalTransform>(ball).Position.Y, 0.02f);
        Assert.True(world.Get<PhysicsVelocity>(ball).Linear.Length() < 0.1f);
    }

    /// <summary>Changed components count from the next refresh on, a changed filter or material at once.</summary>
    [Fact]
    public void The_world_follows_the_components()
    {
        var world = new World("Test");
        var shared = Collider.Compound(
            new CompoundChild(Collider.Sphere(new SphereGeometry(Vector3.Zero, 1)), RigidTransform.Identity)
        );
        var first = Add(world, shared, Vector3.Zero);
        var second = Add(world, shared, new Vector3(0, 0, 10));
        var physics = new PhysicsWorld();
        physics.Refresh(world);
        // Asks anew at each call, so it shows what the physics world answers at that moment, with
        // or without a refresh.
        Entity[] Seen()
        {
            var hits = new List<RayHit>();
            physics.CastRay(
                new Vector3(0, 0, -5),
                new Vector3(0, 0, 50),
                new CollisionFilter(1, 2),
                hits,
                QueryInteraction.IgnoreTriggers
            );
            return [.. hits.Select(hit => hit.Entity)];
        }
        Assert.Equal([first, second], Seen());

        // Both entities share one collider. The copy gives the first its own, so that the changes
        // below leave the second alone. The component now holds another collider, hence the
        // refresh.
        var own = world.Get<PhysicsCollider>(first).MakeUnique(first)!;
        physics.Refresh(world);
        // The 4 shares no bit with the 2 of the ray's filter, and this one side is enough for a
        // miss, even though the other side accepts everything. No refresh follows here or after
        // the next changes, as they must count at once.
        own.Filter = new CollisionFilter(4, uint.MaxValue);
        Assert.Equal([second], Seen());
        own.Filter = CollisionFilter.Default;
        // The response is set on the child, since the compound is only a holder for its sphere.
        own.SetResponse(ColliderKey.Child(0), CollisionResponse.None);
        Assert.Equal([second], Seen());
        own.SetResponse(ColliderKey.Child(0), CollisionResponse.Collide);
        Assert.Equal([first, second], Seen());

        for (var i = 1; i < 4; i++)
        {
            world.Get<LocalTransform>(second).Position.Z = -i;
            physics.Refresh(world);
            // The sphere has a radius of 1, so with its centre at -i the ray from -9 meets it at
            // -i - 1: -2, -3, -4. The first sphere begins at -1 and stays behind it.
            Assert.Equal(-i - 1, Hit().Position.Z, 1e-3f);
        }
        world.SetActive(second, false);
        physics.Refresh(world);
        Assert.Equal([first], Seen());

        // A miss gives the default hit with z = 0, which fails the comparison in the loop.
        RayHit Hit() =>
            physics.CastRay(new Vector3(0, 0, -9), Vector3.Zero, CollisionFilter.Default, out var hit) ? hit : default;
    }
}
