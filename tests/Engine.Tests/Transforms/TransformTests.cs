/*
 * Checks how transforms pass from parent to child, on a chain of root, arm and hand. The system
 * writes the LocalToWorld of each from the local transforms, and the test compares that with
 * places worked out by hand. Later the arm's matrix is set directly, to see what its child makes
 * of it.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Tests;

public class TransformTests
{
    [Fact]
    public void Parents_carry_their_children()
    {
        var world = new World("Test");
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2);
        var root = world.Create(new LocalTransform(new Vector3(10, 0, 0), turn, 2));
        var arm = world.Create(new LocalTransform(new Vector3(0, 1, 3), turn));
        var hand = world.Create(LocalTransform.At(new Vector3(0, 0, 1)));
        world.Add(arm, new Parent(root));
        world.Add(hand, new Parent(arm));
        foreach (var entity in new[] { root, arm, hand })
            world.Add<LocalToWorld>(entity);
        world.AddSystem<LocalToWorldSystem>().UpdateNow();

        // Yaw turns from +Z to +X, and the hand faces the opposite direction of the root.
        var seen = world.Get<LocalToWorld>(hand);
        // The arm's (0, 1, 3) is doubled and turned to (6, 2, 0), which puts it at (16, 2, 0). The
        // hand's +Z is turned twice to -Z and doubled, which adds (0, 0, -2).
        Assert.True(Vector3.Distance(new Vector3(16, 2, -2), seen.Position) < 1e-5f, $"{seen.Position}");
        Assert.True(Vector3.Distance(-Vector3.UnitZ, seen.Forward) < 1e-5f);
        Assert.True(
            Vector3.Distance(seen.Position, Vector3.Transform(new Vector3(0, 0, 1), world.WorldMatrix(arm))) < 1e-5f
        );
        Assert.True(
            Vector3.Distance(
                new Vector3(1, 2, 3),
                world
                    .Get<LocalTransform>(root)
                    .InverseTransformPoint(world.Get<LocalTransform>(root).TransformPoint(new Vector3(1, 2, 3)))
            ) < 1e-5f
        );

        world.Add<LocalToWorldOverride>(arm);
        world.Get<LocalToWorld>(arm).Value = Matrix4x4.CreateTranslation(7, 7, 7);
        world.System<LocalToWorldSystem>().UpdateNow();
        // The overridden matrix has neither turn nor scale, so the hand is one unit along Z from
        // it.
        Assert.Equal(new Vector3(7, 7, 8), world.Get<LocalToWorld>(hand).Position);
        // WorldTransform still gives the earlier rotation, so it does not follow the override. Abs
        // is needed because q and -q are the same rotation.
        Assert.True(MathF.Abs(Quaternion.Dot(world.WorldTransform(hand).Rotation, seen.Rotation)) > 0.9999f);
    }
}
