/*
 * Overwrites the transforms of each platform's children after interpolation, so that they don't
 * lag behind the platform as it is drawn.
 */
using Pexa.Common.MovingPlatform;

namespace Pexa.Client.Rendering;

/// <summary>Draws the objects on a platform at the interpolated position of the platform and with its rotation. Their
/// offset isn't rotated.</summary>
[InGroup<AfterInterpolationSystemGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class MovingPlatformAfterInterpolationChildMovement : SystemBase
{
    Query _platforms = null!;

    protected override void OnCreate() =>
        Require(_platforms = World.Query<LocalToWorld, LocalTransform, MovingPlatformChilds>(), "a platform");

    protected override void OnUpdate()
    {
        foreach (var row in _platforms)
        foreach (var child in row.Buffer<MovingPlatformChilds>())
        {
            // Both components are written below, so a child that lacks either is left alone.
            if (!World.Has<LocalToWorld>(child.Entity) || !World.Has<LocalTransform>(child.Entity))
                continue;

            var drawn = row.Get<LocalToWorld>();
            // A platform drawn at (10, 0, 0) puts a child with offset (0, 1, 2) at (10, 1, 2),
            // however it is turned.
            var position = drawn.Position + child.Offset;
            World.Set(child.Entity, new LocalToWorld(new LocalTransform(position, drawn.Rotation).ToMatrix()));
            // Everything but the position comes from the platform's own LocalTransform.
            World.Set(child.Entity, row.Get<LocalTransform>() with { Position = position });
        }
    }
}
