/*
 * Compares the engine's capsule and ray casts with those of Jitter2 and measures a physics step
 * with twelve characters. Ours and Package build the same level for the two engines, and Movements
 * gives both the same casts. Each comparison counts the hits on either side and passes the counts
 * to Agree, so that speed is only accepted with matching results. Level also serves as the ground
 * for MovementRows.
 */
using System.Numerics;
using Engine.Character;
using Engine.Entities;
using Engine.Physics;
using Engine.Transforms;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Pexa.Bench;

static class PhysicsRows
{
    /// <summary>
    /// Side counts grid cells along an edge, so there are 101 vertices along it and 100 * 100 * 2 =
    /// 20,000 triangles. With cells of 1.5 the ground reaches from -75 to 75 on both axes.
    /// </summary>
    const int Side = 100,
        Casts = 256;
    const float Cell = 1.5f;

    /// <summary>Returns hills of 20,000 triangles with a few walls among them.</summary>
    internal static (Vector3[] vertices, int[] indexes) Level()
    {
        var vertices = new Vector3[(Side + 1) * (Side + 1)];
        var indexes = new List<int>();
        for (var z = 0; z <= Side; z++)
        for (var x = 0; x <= Side; x++)
        {
            // Raises the grid columns 8, 25, 42, 59, 76 and 93 by 4. Every fifth vertex along z
            // stays low, which leaves gaps in the walls.
            var wall = x % 17 == 8 && z % 5 != 0 ? 4 : 0;
            // Vertices lie row by row: x = 8, z = 1 is at index 109. The triangles below rely on
            // this order.
            vertices[z * (Side + 1) + x] = new Vector3(
                (x - Side / 2) * Cell,
                MathF.Sin(x * 0.4f) + MathF.Cos(z * 0.3f) + wall,
                (z - Side / 2) * Cell
            );
            // The last row and column have vertices but begin no cell; going on would refer to
            // vertices outside the grid.
            if (x == Side || z == Side)
                continue;
            var corner = z * (Side + 1) + x;
            // Two triangles share the diagonal of the cell, and both are wound so that their
            // normals point up. The first cell gives 0, 101, 1 and 1, 101, 102.
            indexes.AddRange([corner, corner + Side + 1, corner + 1, corner + 1, corner + Side + 1, corner + Side + 2]);
        }
        return (vertices, [.. indexes]);
    }

    /// <summary>
    /// Returns the same casts at each call with the same length, because the seed is fixed.
    /// </summary>
    static (Vector3 start, Vector3 movement)[] Movements(float length)
    {
        var random = new Random(1);
        return
        [
            .. Enumerable
                .Range(0, Casts)
                .Select(_ =>
                {
                    // Starts stay within 60 of the centre, inside the ground's 75, and at 3.2 lie
                    // above the hills, which rise to 2 at most where there is no wall.
                    var start = new Vector3(random.NextSingle() * 120 - 60, 3.2f, random.NextSingle() * 120 - 60);
                    var angle = random.NextSingle() * MathF.Tau;
                    // The horizontal part is exactly the given length and the drop lies between
                    // zero and that length. A length of 2 thus gives movements of 2 to about 2.83.
                    return (start, new Vector3(MathF.Cos(angle), -random.NextSingle(), MathF.Sin(angle)) * length);
                }),
        ];
    }

    static PhysicsWorld Ours()
    {
        var (vertices, indexes) = Level();
        var world = new World("Bench");
        world.Add(world.Create(LocalTransform.Identity), new PhysicsCollider(Collider.Mesh(vertices, indexes)));
        var physics = new PhysicsWorld();
        // One refresh takes the level into the physics world; nothing moves afterwards, so the
        // casts need no other.
        physics.Refresh(world);
        return physics;
    }

    static Jitter2.World Package()
    {
        var (vertices, indexes) = Level();
        var world = new Jitter2.World();
        var mesh = new TriangleMesh([.. vertices.Select(at => new JVector(at.X, at.Y, at.Z))], indexes.AsSpan(), false);
        var body = world.CreateRigidBody();
        // Each triangle becomes a shape of its own. The mass is left as it is, since the body is
        // made static and needs none.
        body.AddShapes(TriangleShape.CreateAllShapes(mesh), Jitter2.Dynamics.MassInertiaUpdateMode.Preserve);
        body.MotionType = Jitter2.Dynamics.MotionType.Static;
        return world;
    }

    static JVector J(Vector3 value) => new(value.X, value.Y, value.Z);

    [Row]
    static void CapsuleCast(Measure measure)
    {
        var ours = Ours();
        var tree = Package().DynamicTree;
        var movements = Movements(2);
        // Half the distance between the centres of the capsule's ends. Our cast takes both centres
        // and Jitter2 takes radius and half length, so 0.35 and 0.55 describe the same capsule,
        // 1.8 high, on both sides.
        var half = new Vector3(0, 0.55f, 0);
        var found = 0;
        var others = 0;
        // One action does all 256 casts, and Compare divides by that number to print the time of
        // one. Ours may take a fifth of the other's time.
        measure.Compare(
            "a capsule cast in a level of 20,000 triangles",
            Casts,
            () =>
            {
                // Reset in each run, so that after the measurement the counter holds the hits of
                // one pass and not the sum of all repeats.
                found = 0;
                foreach (var (start, movement) in movements)
                    if (
                        ours.CastCapsule(start - half, start + half, 0.35f, movement, 1, CollisionFilter.Default, out _)
                    )
                        found++;
            },
            "Jitter2",
            () =>
            {
                others = 0;
                foreach (var (start, movement) in movements)
                    if (
                        tree.SweepCastCapsule(
                            0.35f,
                            0.55f,
                            JQuaternion.Identity,
                            J(start),
                            J(movement),
                            1,
                            null,
                            null,
                            out _,
                            out _,
                            out _,
                            out _,
                            out _
                        )
                    )
                        others++;
            },
            0.2
        );
        Agree(found, others);
    }

    [Row]
    static void RayCast(Measure measure)
    {
        var ours = Ours();
        var tree = Package().DynamicTree;
        // Rays are ten times as long as the capsule casts, so more of the level lies in their way.
        var movements = Movements(20);
        var (found, others) = (0, 0);
        measure.Compare(
            "a ray in a level of 20,000 triangles",
            Casts,
            () =>
            {
                found = 0;
                // Our ray takes its end point, while Jitter2 takes a direction and a greatest
                // fraction of it; with 1 both cover the same stretch.
                foreach (var (start, movement) in movements)
                    if (ours.CastRay(start, start + movement, CollisionFilter.Default, out _))
                        found++;
            },
            "Jitter2",
            () =>
            {
                others = 0;
                foreach (var (start, movement) in movements)
                    if (tree.RayCast(J(start), J(movement), 1, null, null, out _, out _, out _))
                        others++;
            },
            1
        );
        Agree(found, others);
    }

    /// <summary>Fails if the two engines find different numbers of hits: a fast wrong answer is worth
    /// nothing.</summary>
    static void Agree(int found, int others)
    {
        // Up to 2 hits of difference in 256 casts are allowed: 250 against 252 passes, 250 against
        // 253 throws. Only the counts are compared, not where the hits lie.
        if (Math.Abs(found - others) > 2)
            throw new InvalidOperationException($"{found} hits against {others}.");
    }

    /// <summary>Measures the whole physics step while twelve characters run about the hills.</summary>
    [Row]
    static void Characters(Measure measure)
    {
        const float step = 1 / 60f;
        var (vertices, indexes) = Level();
        var world = new World("Bench");
        world.Add(world.Create(LocalTransform.Identity), new PhysicsCollider(Collider.Mesh(vertices, indexes)));
        // Obstacles stand in ten rows of twenty, 6 apart along x and 12 along z: number 45 is at x
        // = -30, z = -36.
        for (var i = 0; i < 200; i++)
            world.Add(
                world.Create(LocalTransform.At(new Vector3(i % 20 * 6 - 60, 1.5f, i / 20 * 12 - 60))),
                new PhysicsCollider(Collider.Box(new BoxGeometry(Vector3.Zero, new Vector3(1, 2, 1))))
            );
        // The characters start at a height of 8, above the ground, and so fall before they begin
        // to run.
        for (var i = 0; i < 12; i++)
            KinematicCharacter.AddTo(
                world,
                world.Create(),
                LocalTransform.At(new Vector3(i * 8 - 48, 8, 0)),
                Collider.Capsule(CapsuleGeometry.Standing(1.8f, 0.35f))
            );
        world.Time = new WorldTime(0, step);
        var physics = world.AddSystem<PhysicsWorldSystem>();
        var context = new CharacterUpdateContext(world);
        var heroes = world.Query<KinematicCharacterBody>();
        var tick = 0;
        measure.Within(
            "12 characters on a course, one tick",
            () =>
            {
                tick++;
                // The physics world must be up to date before the context is refreshed, and the
                // context before the characters move with it.
                physics.UpdateNow();
                context.Refresh();
                foreach (var row in heroes)
                {
                    var hero = new KinematicCharacter(row);
                    // The entity's index gives each character its own direction, and 0.01 a tick
                    // turns it slowly: a full circle takes about 628 ticks. So they spread over
                    // hills, walls and boxes.
                    var angle = tick * 0.01f + row.Entity.Index;
                    // On the ground the velocity is replaced by a run at speed 8. In the air it is
                    // kept and loses 30 / 60 = 0.5 of its upward part per tick.
                    hero.Body.RelativeVelocity = hero.Body.IsGrounded
                        ? new Vector3(MathF.Cos(angle) * 8, 0, MathF.Sin(angle) * 8)
                        : hero.Body.RelativeVelocity - new Vector3(0, 30 * step, 0);
                    hero.Update(context, new DefaultCharacterCallbacks(), new Vector3(0, -30, 0));
                }
            },
            TimeSpan.FromMilliseconds(0.5)
        );
    }
}
