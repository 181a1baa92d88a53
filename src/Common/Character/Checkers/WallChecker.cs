/*
 * Turns the contacts of a character's last movement into one description of a wall. Tick picks out
 * the contacts by slope and passes each match to Describe, which works out the angles from the
 * normal, the facing and the input. The result stays in WallCheckerComponentData, where
 * WallRunChecker reads it.
 */
using Pexa.Utils;

namespace Pexa.Common.Character.Checkers;

/// <summary>Finds the wall among the surfaces that the character touched in its last movement.</summary>
public static class WallChecker
{
    /// <summary>Surfaces whose normal points down more than this are ceilings, not walls.</summary>
    const float Ceiling = -0.9f;

    public static void Tick(CheckerAspect character)
    {
        ref var wall = ref character.WallCheckerComponentData;
        if (!character.StateMachine.IsEnabled(LocoFeatureMask.WallChecker))
        {
            // Clearing also sets DistanceToWall to 0, the same value as a touch, so only WallExist
            // tells the two apart.
            wall = default;
            return;
        }
        // The normal, the point and the angles are not reset here: without a matching contact they
        // stay those of the last wall.
        wall.WallExist = false;
        wall.DistanceToWall = float.MaxValue;
        wall.HasPlaceForFeet = true;

        var up = character.CharacterBody.GroundingUp;
        var steepest = character.CharacterBodyProperties.MaxGroundedSlopeDotProduct;
        foreach (ref readonly var hit in character.CharacterHits)
        {
            // The cosine of the angle between up and the normal: 1 for a floor, 0 for an upright
            // wall, -1 for a flat ceiling.
            var slope = Vector3.Dot(up, hit.Normal);
            var isWall = slope >= Ceiling && slope <= steepest;
            if (!isWall)
                continue;
            // Each match overwrites the one before, so the last matching contact wins.
            wall.WallExist = true;
            wall.DistanceToWall = 0;
            wall.WallPoint = hit.Position;
            wall.WallHitRigidBodyIndex = hit.RigidBodyIndex;
            wall.WallHitEntity = hit.Entity;
            Describe(
                ref wall,
                hit.Normal,
                character.Transform.Forward,
                character.GeneralInputComponentData.ProcessedRunDirection.Forward()
            );
        }
        wall.VerticalWallAngle = MathHelper.Angle(wall.WallNormal, Vector3.UnitY);
    }

    /// <summary>Calculates the wall's angles to the character's facing and to the input.</summary>
    public static void Describe(ref WallCheckerComponent wall, Vector3 normal, Vector3 forward, Vector3 input)
    {
        wall.WallNormal = normal;
        wall.AngleBetweenForwardAndNormal = MathU.Angle(normal, -forward);
        wall.SignedAngleBetweenForwardAndNormal = MathU.SignedAngle(normal, -forward, Vector3.UnitY);
        wall.AngleBetweenInputAndNormal = MathU.Angle(normal, -input);
        wall.SignedAngleBetweenInputAndNormal = MathU.SignedAngle(normal, -input, Vector3.UnitY);
        var angle = MathU.SignedAngle(normal, input, Vector3.UnitY);
        // Brings the signed angle into the range from 0: -90 becomes 270.
        wall.InversedWallAndInputAngle = angle < 0 ? angle + 360 : angle;
    }
}
