/*
 * Tests the navigation meshes in two ways. One builds a mesh from physics boxes through
 * NavMeshBuilder and asks for paths and connections; the other writes two polygons by hand and
 * places them with a transform. Each test adds its mesh to the shared NavMeshes before it asks
 * anything, and answers about paths are written into one reused NavPath.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Navigation;
using Engine.Physics;
using Engine.Transforms;

namespace Engine.Tests;

/// <summary>Finds paths in a small level: a floor with a wall that one can walk around, a step, and an island behind a
/// gap.</summary>
public sealed class NavigationTests
{
    readonly NavMeshes ground = new();
    /// <summary>
    /// FindPath fills this object anew for each question, so its corners must be read before the
    /// next call.
    /// </summary>
    readonly NavPath path = new();

    /// <summary>
    /// Boxes are given by full size and centre. The floor's top is at height 0 and reaches 5 to
    /// each side; the wall runs from X -5 to 2 and leaves a passage up to 5; the step is 0.5 high;
    /// the island begins at Z 8, three beyond the floor's edge.
    /// </summary>
    static NavMeshData Level()
    {
        var world = new World("Test");
        Box(new Vector3(10, 1, 10), new Vector3(0, -0.5f, 0));
        Box(new Vector3(7, 2, 0.4f), new Vector3(-1.5f, 1, 0));
        Box(new Vector3(4, 0.5f, 2), new Vector3(3, 0.25f, 4));
        Box(new Vector3(4, 1, 4), new Vector3(0, -0.5f, 10));
        var physics = new PhysicsWorld();
        // The physics world takes in the boxes here, so this has to come after they are added and
        // before the mesh is built from them.
        physics.Refresh(world);
        return new NavMeshBuilder().Build(physics, new Aabb(new Vector3(-6, -1, -6), new Vector3(6, 3, 13)));

        void Box(Vector3 size, Vector3 at) =>
            world.Add(
                world.Create(LocalTransform.At(at)),
                new PhysicsCollider(Collider.Box(new BoxGeometry(Vector3.Zero, size)))
            );
    }

    [Fact]
    public void Paths_lead_around_walls_up_steps_and_never_over_gaps()
    {
        var handle = ground.Add(Level());
        Assert.True(ground.FindPath(new Vector3(-4, 0, -4), new Vector3(-4, 0, 4), path));
        Assert.Equal(PathStatus.Complete, path.Status);
        // Only a path around the open end of the wall has a corner there. Straight through would
        // be 8 long, while going by the wall's end at X 2 takes about 14.4.
        Assert.Contains(path.Corners.ToArray(), corner => corner.X > 2 && MathF.Abs(corner.Z) < 1.5f);
        Assert.InRange(Length(), 13, 18);

        Assert.True(ground.IsConnected(new Vector3(0, 0, 4), new Vector3(4, 0.5f, 4)));
        Assert.False(ground.IsConnected(Vector3.UnitZ * 4, Vector3.UnitZ * 10));
        // An unreachable goal still yields a path, marked as partial, that ends on the near side
        // of the gap, around the floor's edge at Z 5.
        Assert.True(ground.FindPath(Vector3.UnitZ * 3, Vector3.UnitZ * 10, path));
        Assert.Equal(PathStatus.Partial, path.Status);
        Assert.InRange(path.Corners[^1].Z, 4, 5.1f);

        ground.Remove(handle);
        Assert.False(ground.Sample(Vector3.Zero, 5));
    }

    [Fact]
    public void The_nearest_point_follows_a_mesh_that_is_moved_and_turned()
    {
        // The second polygon touches only half of the first one's side, from Z -1 to 0. The two
        // must still be joined although they share no whole edge.
        var mesh = new NavMeshData([
            [new(-1, 0, -1), new(-1, 0, 1), new(1, 0, 1), new(1, 0, -1)],
            [new(1, 0, -1), new(1, 0, 0), new(3, 0, 0), new(3, 0, -1)],
        ]);
        ground.Add(
            mesh,
            new RigidTransform(Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2), new Vector3(0, 5, 0))
        );
        // The point hovers 0.1 above the mesh. That is close enough to count as standing on it, so
        // it comes back unchanged.
        var standing = new Vector3(0.3f, 5.1f, 0.2f);
        Assert.True(ground.Sample(standing, 1, out var nearest));
        Assert.Equal(standing, nearest);
        // From 2 above the mesh a reach of 2.1 finds the point below, and a reach of 1.9 finds
        // nothing.
        Assert.True(ground.Sample(new Vector3(0, 7, 0), 2.1f, out nearest));
        Assert.True(Vector3.Distance(new Vector3(0, 5, 0), nearest) < 1e-4f);
        Assert.False(ground.Sample(new Vector3(0, 7, 0), 1.9f));

        // The second polygon, turned with the rest, lies towards -Z.
        Assert.True(ground.IsConnected(new Vector3(0, 5, 0), new Vector3(-0.5f, 5, -2.5f), 0.1f));
        // The second polygon has four sides, and the one it shares with the first is no border.
        Assert.Equal(3, mesh.Borders(1).Count());
    }

    /// <summary>
    /// Adds up the straight pieces between corners; a path with fewer than two corners has length
    /// 0.
    /// </summary>
    float Length()
    {
        var length = 0f;
        for (var i = 1; i < path.Corners.Length; i++)
            length += Vector3.Distance(path.Corners[i - 1], path.Corners[i]);
        return length;
    }
}
