/*
 * Sets the velocity of a jump off a wall. Update passes the current velocity, the wall data and
 * the run direction to Launch, which gets a direction from GetJumpDirection and splits it into a
 * part away from the wall and a part along it. As this repeats each tick, velocity that the
 * preset's two Nullify switches don't clear carries over into the next jump step. Update then
 * ungrounds the body.
 */
using Pexa.Utils;

namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Jumps off a wall, in every tick of the state.</summary>
public readonly struct WallJumpProcessor : ILocoProcessor<WallJumpPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.WallJump;

    public static void Update(CharacterAspect character, in WorldContext world, in WallJumpPreset preset)
    {
        ref readonly var wall = ref character.WallCheckerComponentData;
        ref var velocity = ref character.KinematicAndDynamicMovementData.DynamicVelocity;
        velocity = Launch(velocity, wall, character.GeneralInputComponentData.ProcessedRunDirection, preset);
        character.CharacterBody.Unground();
    }

    /// <summary>The velocity after the jump. A direction that leads neither away from the wall nor along it only lifts
    /// the character.</summary>
    public static Vector3 Launch(
        Vector3 velocity,
        in WallCheckerComponent wall,
        Quaternion runDirection,
        in WallJumpPreset preset
    )
    {
        var normal = wall.WallNormal;
        // The normal turned a quarter about the up axis, thus level and at right angles to the
        // normal.
        var tangent = new Vector3(-normal.Z, 0, normal.X);
        var direction = GetJumpDirection(wall, runDirection, preset);
        var away = Vector3.Dot(direction, normal);
        var along = Vector3.Dot(direction, tangent);
        // Only the ratio of the two parts matters; the larger gets its full maximum speed. With
        // away 3, along 1.5 and maxima 8 and 4, the speeds are 8 and 2.
        var largest = MathF.Max(MathF.Abs(away), MathF.Abs(along));

        if (preset.NullifyVerRbVelocityBeforeJump)
            velocity.Y = 0;
        if (preset.NullifyHorRbVelocityBeforeJump)
            velocity = new Vector3(0, velocity.Y, 0);
        velocity.Y += direction.Y * preset.JumpVelocity.Length();
        return largest > 0
            ? velocity
                + normal * (preset.WallJumpOutMaxSpeed * away / largest)
                + tangent * (preset.WallJumpAlongMaxSpeed * along / largest)
            : velocity;
    }

    /// <summary>Direction of the jump; in most modes it is not normalised.</summary>
    static Vector3 GetJumpDirection(in WallCheckerComponent wall, Quaternion run, in WallJumpPreset preset)
    {
        var normal = wall.WallNormal;
        var ahead = run.Forward();
        switch (preset.JumpTargetingMode)
        {
            case JumpTargetingMode.WorldForwardDirection:
                return preset.JumpVelocity.Length() > 1e-5f ? Vector3.Normalize(preset.JumpVelocity) : Vector3.Zero;
            case JumpTargetingMode.RunDirectionMirroredByWall:
                return Vector3.Zero;
            // Mirrors only a heading that leads into the wall; otherwise no case matches and the
            // run direction is used as it is.
            case JumpTargetingMode.InputDirectionMirroredByWall when Vector3.Dot(ahead, normal) < 0:
                run = Rotations.Look(Vector3.Reflect(ahead, normal));
                break;
            // An input too close to straight at the wall is moved out to the borderline angle on
            // its own side: with a borderline of 30, 10 becomes 30 and -10 becomes -30.
            case JumpTargetingMode.InputDirectionButMinimalWallAngle
                when wall.AngleBetweenInputAndNormal < preset.BorderlineWallAngle:
                run = Rotations.Look(
                    Vector3.Transform(
                        -normal.Horizontal(),
                        Rotations.AboutUp(
                            MathU.Sign(wall.SignedAngleBetweenInputAndNormal) * preset.BorderlineWallAngle
                        )
                    ),
                    run
                );
                break;
        }
        return Vector3.Transform(preset.JumpVelocity, run);
    }
}
