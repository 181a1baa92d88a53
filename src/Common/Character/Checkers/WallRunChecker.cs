/*
 * Scans a wall in up to three steps, each taken only if the one before hit nothing: a capsule cast
 * along the wall, a capsule cast into the wall from the far end, and a ray back from behind the
 * wall's plane. The scan starts from the contact in WallCheckerComponentData, so WallChecker has
 * to fill that first. Results go to WallRunCheckerComponentData, whose scanned normal also carries
 * over to the next call. CalculateWallHitInfo turns a target point into a wall normal, and
 * WallAngleChange compares two such normals.
 */
namespace Pexa.Common.Character.Checkers;

/// <summary>Probes the wall beside a wall-running character: whether it is still there, whether something blocks the
/// run, and where the wall ends.</summary>
public static class WallRunChecker
{
    /// <summary>
    /// CalculateWallHitInfo takes only a direction from its target, so its ray has a reach of its
    /// own.
    /// </summary>
    const float ProbeLength = 999;

    public static void Tick(CheckerAspect character, in WorldContext world, in WallRunCheckingPreset preset)
    {
        ref readonly var machine = ref character.StateMachine;
        if (!machine.IsEnabled(LocoFeatureMask.WallRunChecker))
            return;

        ref var scan = ref character.WallRunCheckerComponentData;
        scan.WallRunWallAngleChange = 0;
        // Set before the early returns, so float.MaxValue means that this scan has measured no
        // distance.
        scan.ObstacleDistance = scan.WallBreakDistance = float.MaxValue;
        scan.HasObstacle = scan.HasWallBreak = false;

        ref readonly var capsule = ref character.ColliderInfo.Collider;
        ref readonly var wall = ref character.WallCheckerComponentData;
        var physics = world.PhysicsWorld;
        var filter = new CollisionFilter(preset.WallRunScanBelongsToLayerMask.Value, preset.WallRunScanLayerMask.Value);
        var position = character.Transform.Position;
        var sideRayStart = position + new Vector3(0, capsule.Height * preset.WallHeightCheckMultiplier, 0);
        // The scanned normal is still that of an earlier scan, since it is replaced only further
        // down. The ray thus checks the wall already known, even when the rest of the scan is
        // skipped.
        scan.HasWallOnSide = physics.CastRay(
            sideRayStart,
            sideRayStart - scan.ScannedWallNormal * preset.WallRunSideScanDistance,
            filter,
            QueryInteraction.IgnoreTriggers
        );
        // WallChecker leaves float.MaxValue here when nothing was touched, so the scan then ends.
        if (wall.DistanceToWall > preset.MaxWallRunWallScanDistance)
            return;
        CalculateWallHitInfo(physics, wall.WallPoint, position, filter, out var normal, out var point);
        // A zero normal also comes from a level surface, whose normal has no horizontal part.
        if (normal == Vector3.Zero || point == Vector3.Zero)
            return;

        // During a run the previous scan moves to the Last fields. This has to happen before the
        // new normal and side are stored below, or both sets would be equal.
        if (machine.IsEnabled(LocoFeatureMask.WallRun))
        {
            scan.LastWallRunInfoUpdateTime = world.CurrentTick;
            scan.LastWallNormal = scan.ScannedWallNormal;
            scan.LastWallRunSide = scan.ScannedWallRunSide;
        }
        else
        {
            var velocity = character.CharacterBody.RelativeVelocity;
            // Before a run, the speeds of the approach are recorded. With the normal (1, 0, 0) and
            // the velocity (-5, 2, 0), the vertical speed is 2 and the speed into the wall 5.
            character.WallRunComponentData.VerticalCollisionSpd = velocity.Y;
            character.WallRunComponentData.HorizontalNormalCollisionSpd = -Vector3.Dot(
                wall.WallNormal,
                velocity.Horizontal()
            );
        }
        var onLeft = wall.SignedAngleBetweenForwardAndNormal >= 0;
        scan.ScannedWallNormal = normal;
        scan.ScannedWallRunSide = onLeft ? -Vector3.UnitX : Vector3.UnitX;

        // The normal turned by a quarter about the vertical runs along the wall. Of the two such
        // directions the one that the character faces is kept: the normal (1, 0, 0) gives (0, 0,
        // -1), which is flipped for a character facing (0, 0, 1).
        var ahead = new Vector3(normal.Z, 0, -normal.X);
        if (!(Vector3.Dot(character.Transform.Forward, ahead) > 0))
            ahead = -ahead;
        var center = position + capsule.Center + normal * preset.WallRunScanSideOffset - ahead * 0.01f;
        // Offset from the capsule's middle to the centre of each end sphere: height 1.8 and radius
        // 0.3 give 0.6.
        var half = new Vector3(0, capsule.Height * 0.5f - capsule.Radius, 0);
        if (
            physics.CastCapsule(
                center - half,
                center + half,
                capsule.Radius * preset.CapsuleCheckRadiusMultiplier,
                ahead,
                preset.WallRunForwardScanDistance,
                filter,
                out var obstacle,
                QueryInteraction.IgnoreTriggers
            )
        )
        {
            scan.ObstacleDistance = obstacle.Fraction * preset.WallRunForwardScanDistance;
            scan.WallRunWallAngleChange = WallAngleChange(physics, obstacle.Position, position, filter, normal, onLeft);
            // A gentler turn is no obstacle, but its distance and angle are kept, and the scan
            // ends all the same.
            scan.HasObstacle = scan.WallRunWallAngleChange >= preset.MinWallDirectionChangeConsideredObstacle;
            return;
        }
        // The way ahead is clear, so look for the wall beside the far end of the run.
        center += ahead * preset.WallRunForwardScanDistance;
        if (
            physics.CastCapsule(
                center - half,
                center + half,
                capsule.Radius,
                -normal,
                preset.WallRunSideScanDistance,
                filter,
                out var further,
                QueryInteraction.IgnoreTriggers
            )
        )
        {
            scan.WallRunWallAngleChange = WallAngleChange(physics, further.Position, position, filter, normal, onLeft);
            scan.HasWallBreak = scan.WallRunWallAngleChange <= preset.MinWallDirectionChangeConsideredBreak;
            return;
        }
        // There is no wall ahead. Cast a ray back from behind the wall's plane to find the face in which the wall ends.
        var behind =
            position + ahead * preset.WallRunForwardScanDistance - normal * (1.1f * preset.WallRunSideScanDistance);
        if (
            !physics.CastRay(
                behind,
                behind - ahead * preset.WallRunForwardScanDistance,
                filter,
                out var end,
                QueryInteraction.IgnoreTriggers
            )
        )
            return;
        scan.HasWallBreak = true;
        // The ray runs back towards the character, so its fraction counts from the far end. With a
        // scan distance of 4 and a fraction of 0.25, the wall ends 3 ahead.
        scan.WallBreakDistance = preset.WallRunForwardScanDistance * (1 - end.Fraction);
    }

    /// <summary>Degrees by which the wall at `target` turns against the present wall, above 0 towards the
    /// runner.</summary>
    static float WallAngleChange(
        PhysicsWorld physics,
        Vector3 target,
        Vector3 from,
        in CollisionFilter filter,
        Vector3 normal,
        bool onLeft
    )
    {
        CalculateWallHitInfo(physics, target, from, filter, out var other, out _);
        var angle = MathHelper.SignedAngle(normal, other, Vector3.UnitY);
        // A turn towards the runner rotates the normal in opposite directions for walls on the
        // left and on the right, hence the flip: -30 on the right becomes 30.
        return onLeft ? angle : -angle;
    }

    /// <summary>Finds the wall in the horizontal direction of `target`. Without a wall, both results are
    /// zero.</summary>
    public static void CalculateWallHitInfo(
        PhysicsWorld physics,
        Vector3 target,
        Vector3 from,
        in CollisionFilter filter,
        out Vector3 normal,
        out Vector3 point
    )
    {
        normal = Vector3.Zero;
        point = Vector3.Zero;
        var direction = (target - from).Horizontal().NormalizeOrZero();
        if (
            !physics.CastRay(from, from + direction * ProbeLength, filter, out var hit, QueryInteraction.IgnoreTriggers)
        )
            return;
        // Flattened, so that a leaning wall compares with an upright one by its heading alone.
        normal = hit.SurfaceNormal.Horizontal().NormalizeOrZero();
        point = hit.Position;
    }
}
