/*
 * Looks for a wall ahead and for its upper edge, then decides separately whether the character can
 * hang from the edge and whether it can stand on top. CheckAndPreparePullUp runs the steps in
 * order and hands the contact, the flattened normal and the edge from one to the next. The results
 * go into three components that the caller passes by reference. The pull-up component must keep
 * its value between ticks, because the space on top is measured from the ledge of the previous
 * call.
 */
namespace Pexa.Common.Utils;

/// <summary>Finds the edge of an obstacle ahead, and checks whether a character can hang from it or stand on
/// it.</summary>
public static class PullUpUtils
{
    /// <summary>Metres that must be free below a character who stands on the ledge.</summary>
    const float Gap = 0.05f;
    /// <summary>
    /// Metres by which the start of a cast is moved off a surface, so that a ray doesn't run
    /// exactly along it.
    /// </summary>
    const float Inside = 0.01f;

    /// <summary>Clears the previous findings and searches again. It stops at the first requirement that isn't met. The
    /// four distances and heights of the checker stay until the next ledge is found.</summary>
    public static void CheckAndPreparePullUp(
        ref PullUpCheckerComponent checker,
        ref PullUpPointComponent pullUp,
        ref LedgeGrabPointComponent grab,
        in ColliderInfo collider,
        in LocalTransform transform,
        in PullUpCheckingPreset preset,
        PhysicsWorld physics,
        float distanceToGround
    )
    {
        // This copy must be taken before the fields are cleared, as the measurement of the space
        // on top needs the old ledge.
        var lastPullUp = pullUp;
        checker.PullUpPossible = checker.LedgeGrabPossible = false;
        pullUp.Normal = default;
        pullUp.PullUpLedgeEdge = default;
        Clear(ref grab);

        var position = transform.Position;
        var forward = transform.Forward;
        var right = transform.Right;
        // Decides what counts as a wall and what blocks standing on top. The rays and the check
        // for hanging use the collider's own filter instead.
        var climbable = new CollisionFilter(
            collider.CharacterCollisionFilter.BelongsTo,
            preset.PullUpCapsuleCheckLayerMask
        );
        var up = new Vector3(0, preset.PullUpMaxHeight, 0);
        var hits = HitLists.Casts;
        if (
            !collider.Collider.CapsuleCastExtension(
                physics,
                position,
                forward * -Inside,
                hits,
                forward,
                preset.MaxWallHorOffsetToPullUp,
                climbable,
                QueryInteraction.IgnoreTriggers,
                1
            )
        )
            return;
        // An obstacle overhead within the maximum height ends the search, even if the wall itself
        // could be climbed.
        if (physics.CastRay(position, position + up, collider.Filter, QueryInteraction.IgnoreTriggers))
            return;
        if (!TryGetPossibleWall(physics, position, hits, preset, collider, out var index))
            return;

        var wall = hits[index];
        // The angle is measured from straight up: 0 for a floor, a right angle for a vertical
        // wall.
        if (!preset.SurfaceSlopeConsideredWall.SoftContains(MathHelper.Angle(Vector3.UnitY, wall.SurfaceNormal)))
            return;
        // Only the horizontal direction of the wall counts from here on. A normal that points
        // straight up or down leaves nothing, and a contact at exactly zero counts as none.
        var normal = wall.SurfaceNormal.Horizontal().NormalizeOrZero();
        if (normal == Vector3.Zero || wall.Position == Vector3.Zero)
            return;
        if (MathHelper.Angle(forward, -normal) > preset.LedgeGrabWallNormalThresholdMax)
            return;

        // Moves the position onto the vertical plane through the contact and keeps its height.
        // With the position at (0, 0, 0), a contact at (0.3, 1, 2) and the normal (0, 0, -1), the
        // result is (0, 0, 2).
        var onWall = position - Vector3.Dot(normal, position - wall.Position) * normal;
        if (!LedgeEdgeSearch(physics, preset, normal, onWall, collider, out var edge))
            return;
        // The call comes first so that the edge is stored even if the character is too close to
        // the ground to grab it.
        checker.LedgeGrabPossible =
            TryAddGrabbablePointDataMark(preset, collider, ref grab, wall, normal, edge.Position, physics)
            && distanceToGround >= preset.MinDistanceToGround;

        // Looks for the top surface deeper inside the wall than the edge search does, from the
        // maximum height down to the level of the position. If it finds none, the pull-up stays
        // impossible, but the result for the ledge grab stands.
        var above = onWall + up - normal * preset.WallHorDepth;
        if (!physics.CastRay(above, above - up, collider.Filter, out var top, QueryInteraction.IgnoreTriggers))
            return;
        // Taking out the part along one axis leaves the tilt along the other. On a level top both
        // angles are right angles; if the top rises ahead, its normal leans back and the forward
        // angle grows.
        var tilted = top.SurfaceNormal;
        if (
            !preset.LedgeGrabForwardAngleThreshold.SoftContains(
                MathHelper.Angle(forward, tilted - right * Vector3.Dot(tilted, right))
            )
            || !preset.LedgeGrabSideAngleThreshold.SoftContains(
                MathHelper.Angle(right, tilted - forward * Vector3.Dot(tilted, forward))
            )
        )
        {
            // An unsuitable top also takes back the ledge grab that was found above.
            Clear(ref grab);
            checker.LedgeGrabPossible = false;
            return;
        }
        pullUp = new PullUpPointComponent
        {
            Normal = normal,
            Point = top.Position,
            Vertical = UpAlong(normal),
            PullUpLedgeEdge = edge,
        };
        // This uses the ledge of the previous tick; the new one is measured in the next tick.
        PreparePullUpConditions(physics, ref checker, lastPullUp, preset, collider);
        checker.PullUpPossible = !Overlaps(
            physics,
            collider.Collider,
            top.Position + new Vector3(0, Gap, 0),
            Gap,
            climbable
        );
        // The ray ran downwards, so its fraction counts from the top: a maximum height of 2 and a
        // fraction of 0.25 give a height of 1.5 above the position. This is set even if there is
        // no room to stand.
        checker.PullUpHeight = preset.PullUpMaxHeight * (1 - top.Fraction);
    }

    /// <summary>
    /// The normal and the vertical keep their last values; only the point and the contact show that
    /// there is no ledge.
    /// </summary>
    static void Clear(ref LedgeGrabPointComponent grab)
    {
        grab.Point = default;
        grab.WallHit = default;
    }

    /// <summary>
    /// Returns the direction that leads up along a wall. A vertical wall gives straight up, the
    /// normal (0, 0.6, 0.8) gives (0, 0.8, -0.6), and a normal that points straight up gives zero.
    /// </summary>
    static Vector3 UpAlong(Vector3 wall) => (Vector3.UnitY - wall * wall.Y).NormalizeOrZero();

    /// <summary>Whether a character who stood at a point would touch something. `slimmer` is subtracted from the
    /// capsule's radius.</summary>
    static bool Overlaps(
        PhysicsWorld physics,
        in CapsuleGeometry capsule,
        Vector3 feet,
        float slimmer,
        in CollisionFilter filter
    )
    {
        var center = feet + new Vector3(0, capsule.Height * 0.5f, 0);
        // The axis shrinks as well as the radius, so each end draws in by twice `slimmer`. A
        // capsule with height 1.8 and radius 0.3, slimmer by 0.05, covers 0.1 to 1.7 above the
        // feet.
        var half = new Vector3(0, capsule.Height * 0.5f - capsule.Radius - slimmer, 0);
        return physics.OverlapCapsule(
            center - half,
            center + half,
            capsule.Radius - slimmer,
            filter,
            QueryInteraction.IgnoreTriggers
        );
    }

    /// <summary>Finds the first wall that is low enough to climb over.</summary>
    public static bool TryGetPossibleWall(
        PhysicsWorld physics,
        Vector3 position,
        List<ColliderCastHit> hits,
        in PullUpCheckingPreset preset,
        in ColliderInfo collider,
        out int index
    )
    {
        // The extra 0.1 makes up for the start of the ray, which is moved away from the wall by up
        // to that much.
        var reach = preset.MaxWallHorOffsetToPullUp + collider.Collider.Radius + 0.1f;
        for (index = 0; index < hits.Count; index++)
        {
            if (hits[index].Position == Vector3.Zero)
                continue;
            var away = hits[index].SurfaceNormal.Horizontal();
            var start = position + new Vector3(0, preset.PullUpMaxHeight, 0) + away * 0.1f;
            // The ray runs towards the wall at the maximum height. If nothing stops it, the wall
            // ends below that height.
            if (
                !physics.CastRay(
                    start,
                    start - away.NormalizeOrZero() * reach,
                    collider.Filter,
                    QueryInteraction.IgnoreTriggers
                )
            )
                return true;
        }
        // Without a suitable wall this is the last hit, or 0 for an empty list, so the index may
        // only be used if the method returns true.
        index = Math.Max(0, hits.Count - 1);
        return false;
    }

    /// <summary>Casts a ray downwards just behind the wall's face, to find its upper edge.</summary>
    public static bool LedgeEdgeSearch(
        PhysicsWorld physics,
        in PullUpCheckingPreset preset,
        Vector3 normal,
        Vector3 onWall,
        in ColliderInfo collider,
        out RayHit edge
    )
    {
        var up = UpAlong(normal) * preset.PullUpMaxHeight;
        var start = onWall + up - normal * Inside;
        // A hit with exactly the wall's normal belongs to a face like the wall's own, not to a
        // top, and is rejected.
        return physics.CastRay(start, start - up, collider.Filter, out edge, QueryInteraction.IgnoreTriggers)
            && edge.Position != Vector3.Zero
            && edge.SurfaceNormal != normal;
    }

    /// <summary>Stores the edge, and returns whether a character has room to hang from it.</summary>
    public static bool TryAddGrabbablePointDataMark(
        in PullUpCheckingPreset preset,
        in ColliderInfo collider,
        ref LedgeGrabPointComponent grab,
        in ColliderCastHit wall,
        Vector3 normal,
        Vector3 point,
        PhysicsWorld physics
    )
    {
        grab = new LedgeGrabPointComponent
        {
            Normal = normal,
            Point = point,
            Vertical = UpAlong(normal),
            WallHit = wall,
        };
        // Moves from the edge away from the wall and down. An edge at (0, 2, 5) with the normal
        // (0, 0, -1) and offsets of 0.4 and 1.8 gives (0, 0.2, 4.6).
        var hanging =
            point
            + normal * preset.LedgeGrabOverlapCheckHorizontalOffset
            - grab.Vertical * preset.LedgeGrabOverlapCheckVerticalOffset;
        ref readonly var capsule = ref collider.Collider;
        return !physics.OverlapCapsule(
            capsule.Vertex0 + hanging,
            capsule.Vertex1 + hanging,
            capsule.Radius,
            collider.Filter,
            QueryInteraction.IgnoreTriggers
        );
    }

    /// <summary>Measures the space on top of the ledge: the distances to the next obstacle and to the end of the floor,
    /// and the height of the drop there.</summary>
    public static void PreparePullUpConditions(
        PhysicsWorld physics,
        ref PullUpCheckerComponent checker,
        in PullUpPointComponent ledge,
        in PullUpCheckingPreset preset,
        in ColliderInfo collider
    )
    {
        ref readonly var capsule = ref collider.Collider;
        var filter = collider.Filter;
        var edge = ledge.PullUpLedgeEdge;
        var ahead = -ledge.Normal;
        var standing = edge.Position + new Vector3(0, Gap, 0);
        // Centres of the capsule's two end spheres when it stands just above the edge: for height
        // 1.8 and radius 0.3 they are 0.35 and 1.55 above it.
        var low = standing + new Vector3(0, capsule.Radius, 0);
        var high = standing + new Vector3(0, capsule.Height - capsule.Radius, 0);

        // The maximum value means that nothing was found within the range of the scan.
        checker.DistanceToObstacle = checker.DistanceToFloorBreak = checker.FloorBreakHeight = float.MaxValue;
        if (
            physics.CastCapsule(
                low,
                high,
                capsule.Radius,
                ahead,
                preset.DistanceToObstacleMaxScanDistance,
                filter,
                out var obstacle,
                QueryInteraction.IgnoreTriggers
            )
        )
            checker.DistanceToObstacle = capsule.Radius + obstacle.Fraction * preset.DistanceToObstacleMaxScanDistance;

        var further = ahead * preset.DistanceToFloorBreakMaxScanDistance;
        // The capsule starts a gap of 0.05 above the edge's level, so a floor that continues level
        // gives about 0.05 and not 0.
        if (
            physics.CastCapsule(
                low + further,
                high + further,
                capsule.Radius,
                -Vector3.UnitY,
                preset.FloorBreakHeightMaxScanDistance,
                filter,
                out var drop,
                QueryInteraction.IgnoreTriggers
            )
        )
            checker.FloorBreakHeight = drop.Fraction * preset.FloorBreakHeightMaxScanDistance;

        // Starts beyond the floor, slightly below its surface, and looks back towards the edge to
        // hit the face where the floor ends. With a range of 2, a fraction of 0.25 puts that face
        // 1.5 from the edge.
        var back = edge.Position + further - edge.SurfaceNormal * Inside;
        if (physics.CastRay(back, back - further, filter, out var face, QueryInteraction.IgnoreTriggers))
            checker.DistanceToFloorBreak = preset.DistanceToFloorBreakMaxScanDistance * (1 - face.Fraction);
    }
}
