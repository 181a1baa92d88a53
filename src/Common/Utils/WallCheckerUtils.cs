/*
 * Sweeps the character's capsule through a fan of directions around its forward axis and keeps the
 * nearest contact. The caller passes in the last description and stores the returned one, so
 * fields that aren't set again carry over from tick to tick.
 */
namespace Pexa.Common.Utils;

public static class WallCheckerUtils
{
    /// <summary>Casts the capsule in several directions ahead of the character, and describes the nearest wall. Without
    /// a wall, the description of the last one stays.</summary>
    public static WallCheckerComponent CheckWalls(
        WallCheckerComponent wall,
        bool enabled,
        PhysicsWorld physics,
        in LocalTransform transform,
        in ColliderInfo collider,
        in WallCheckerPreset preset,
        in GeneralInputComponent input
    )
    {
        // While disabled, the whole last description stays, including whether there is a wall.
        if (!enabled)
            return wall;
        wall.WallExist = false;
        wall.DistanceToWall = float.MaxValue;
        wall.HasPlaceForFeet = true;

        var forward = transform.Forward;
        var run = input.ProcessedRunDirection.Forward();
        var reach = preset.MaxWallDistance + preset.CapsulecastOffset;
        var filter = new CollisionFilter(preset.BelongsTo.Value, preset.CollidesWith.Value);
        var hits = HitLists.Casts;
        for (var i = 0; i < preset.NumberOfCasts; i++)
        {
            // Spreads the casts evenly over the sector: 5 casts over 90 go to -45, -22.5, 0, 22.5
            // and 45. A single cast goes straight ahead, which also avoids a division by zero.
            var yaw =
                preset.NumberOfCasts > 1 ? preset.SectorAngle * ((float)i / (preset.NumberOfCasts - 1) - 0.5f) : 0;
            var direction = Vector3.Transform(forward, Rotations.AboutUp(yaw));
            hits.Clear();
            collider.Collider.CapsuleCastExtension(
                physics,
                transform.Position,
                direction * -preset.CapsulecastOffset,
                hits,
                direction,
                reach,
                filter,
                QueryInteraction.IgnoreTriggers,
                1
            );
            foreach (var hit in hits)
            {
                // The cast starts behind the character by the offset, which is taken off again: a
                // reach of 1.2 with an offset of 0.2 and a fraction of 0.5 gives 0.4. Contacts at
                // the very start are ignored.
                var distance = reach * hit.Fraction - preset.CapsulecastOffset;
                if (hit.Fraction == 0 || distance >= wall.DistanceToWall)
                    continue;
                wall.WallExist = true;
                wall.DistanceToWall = distance;
                wall.WallPoint = hit.Position;
                wall.WallHitRigidBodyIndex = hit.RigidBodyIndex;
                wall.WallHitEntity = hit.Entity;
                WallChecker.Describe(ref wall, hit.SurfaceNormal, forward, run);
                if (!preset.EnableFootPlacementCheck)
                    continue;
                var foot = transform.Position + new Vector3(0, preset.FootPlacementHeightOffset, 0);
                // There is a place for the feet if the ray does hit something at foot height, in
                // the direction of the cast that found this wall.
                wall.HasPlaceForFeet = physics.CastRay(foot, foot + direction * reach, filter);
            }
        }
        wall.VerticalWallAngle = MathHelper.Angle(wall.WallNormal, Vector3.UnitY);
        return wall;
    }
}
