/*
 * Asks a solid box, a convex hull and a triangle mesh of the same shape the same questions and
 * expects matching answers. WorldOf puts each collider into a world of its own at the same place
 * and refreshes a PhysicsWorld from it, which the queries then use. The random numbers are seeded,
 * so every run asks the same questions.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Physics;
using Engine.Transforms;

namespace Engine.Tests;

public class PhysicsTests
{
    /// <summary>
    /// Two triangles for each of the six faces, wound so that the cross product of their edges
    /// points out of the box. The numbers rely on the corner order in BoxOfTriangles.
    /// </summary>
    static readonly int[] BoxIndexes =
        [0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6, 0, 1, 5, 0, 5, 4, 2, 6, 7, 2, 7, 3, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5];

    public static Collider BoxOfTriangles(Vector3 size, Vector3 center = default)
    {
        var corners = new Vector3[8];
        // The bits of i choose the side on x, y and z: corner 5 is 101 in binary, so it lies at
        // +x, -y, +z.
        for (var i = 0; i < 8; i++) corners[i] = center + size * new Vector3((i & 1) - 0.5f, (i >> 1 & 1) - 0.5f, (i >> 2) - 0.5f);
        return Collider.Mesh(corners, BoxIndexes);
    }

    static (World world, PhysicsWorld physics) WorldOf(params (Collider collider, LocalTransform place)[] bodies)
    {
        var world = new World("Test");
        foreach (var (collider, place) in bodies)
        {
            var entity = world.Create(place);
            world.Add(entity, new PhysicsCollider(collider));
        }
        var physics = new PhysicsWorld();
        // Has to come after the entities are made, since the queries see what the last refresh
        // found.
        physics.Refresh(world);
        return (world, physics);
    }

    static Vector3 Any(Random random, float reach) =>
        new((random.NextSingle() * 2 - 1) * reach, (random.NextSingle() * 2 - 1) * reach, (random.NextSingle() * 2 - 1) * reach);

    /// <summary>A solid box and the same box made of triangles go through different code; all answers must agree.</summary>
    [Fact]
    public void ABoxAnswersLikeTheSameBoxMadeOfTriangles()
    {
        var random = new Random(5);
        var size = new Vector3(2, 1, 3);
        for (var round = 0; round < 20; round++)
        {
            var place = new LocalTransform(Any(random, 20), Quaternion.CreateFromYawPitchRoll(round, round * 2, round * 3), 0.5f + round * 0.1f);
            var solid = WorldOf((Collider.Box(new BoxGeometry(Vector3.Zero, size)), place)).physics;
            // The ninth point lies inside the other eight and must not change the hull.
            var hull = WorldOf((Collider.Convex([.. Enumerable.Range(0, 8).Select(i => size * new Vector3((i & 1) - 0.5f, (i >> 1 & 1) - 0.5f, (i >> 2) - 0.5f)), Vector3.Zero]), place)).physics;
            var mesh = WorldOf((BoxOfTriangles(size), place)).physics;
            for (var i = 0; i < 300; i++)
            {
                // The far corner of the box is at most about 4.5 from its middle, even at the
                // largest scale of 2.4, so a start 12 away is outside, capsule included.
                var start = place.Position + Vector3.Normalize(Any(random, 1)) * 12;
                var end = place.Position + Any(random, 3) * place.Scale;
                var (axis, radius) = (Any(random, 0.5f), 0.1f + random.NextSingle() * 0.4f);
                Compare(solid.CastRay(start, end, CollisionFilter.Default, out var a), a.Fraction, a.SurfaceNormal,
                    mesh.CastRay(start, end, CollisionFilter.Default, out var b), b.Fraction, b.SurfaceNormal);
                foreach (var other in new[] { mesh, hull })
                    Compare(solid.CastCapsule(start - axis, start + axis, radius, end - start, 1, CollisionFilter.Default, out var c), c.Fraction, c.SurfaceNormal,
                        other.CastCapsule(start - axis, start + axis, radius, end - start, 1, CollisionFilter.Default, out var d), d.Fraction, d.SurfaceNormal);
                // The factor of 0.1 loosens the tolerance of Compare tenfold for this query, to
                // 5e-3.
                Compare(solid.ClosestPoint(start, 20, CollisionFilter.Default, out var e), e.Fraction * 0.1f, e.SurfaceNormal,
                    mesh.ClosestPoint(start, 20, CollisionFilter.Default, out var f), f.Fraction * 0.1f, f.SurfaceNormal);
            }
        }

        static void Compare(bool hit, float fraction, Vector3 normal, bool otherHit, float otherFraction, Vector3 otherNormal)
        {
            Assert.Equal(hit, otherHit);
            // After a miss on both sides there is no fraction or normal to compare.
            if (!hit) return;
            Assert.InRange(fraction - otherFraction, -5e-4f, 5e-4f);
            // A dot product of 0.99 allows about 8 degrees between the normals.
            Assert.True(Vector3.Dot(normal, otherNormal) > 0.99f, $"{normal} {otherNormal}");
        }
    }
}
