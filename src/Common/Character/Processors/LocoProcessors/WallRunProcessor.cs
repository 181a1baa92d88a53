/*
 * Drives a character along a wall by adding to DynamicVelocity. The first Update that finds a wall
 * converts the impact speeds kept in WallRunComponentData into upward speed, once. That call and
 * later ones with a wall then derive the heading along it, turn the character and apply
 * acceleration taken from curves. OnFinish clears the run's state.
 */
using Pexa.Utils;

namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Runs along a wall: the speed of the impact becomes upward speed, then curves accelerate the
/// character.</summary>
public readonly struct WallRunProcessor : ILocoProcessor<ProceduralWallRunPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.ProceduralWallRun;

    public static void OnStart(CharacterAspect character, in WorldContext world, in ProceduralWallRunPreset preset)
    {
        // Only these two fields are set: replacing the component would lose the impact speeds that
        // Update has yet to convert.
        character.WallRunComponentData.WallRunStartTime = world.CurrentTick;
        character.WallRunComponentData.IsConverted = false;
    }

    public static void Update(CharacterAspect character, in WorldContext world, in ProceduralWallRunPreset preset)
    {
        ref readonly var wall = ref character.WallCheckerComponentData;
        // Returning before the conversion leaves it pending until a tick has a wall.
        if (!wall.WallExist)
            return;

        ref var run = ref character.WallRunComponentData;
        ref var velocity = ref character.KinematicAndDynamicMovementData.DynamicVelocity;
        var normal = wall.WallNormal;
        var inputIntoWall = preset.WallInputProportionCurve.Evaluate(wall.AngleBetweenInputAndNormal);
        if (!run.IsConverted)
        {
            run.IsConverted = true;
            // The input weight blends the two gains from the horizontal impact: at 0.25, a passive
            // gain of 4 and an active gain of 8 give 1 + 6 = 7. The gain from vertical speed is
            // added unweighted.
            velocity.Y +=
                inputIntoWall
                    * preset.VerticalSpeedGainPassiveFromHorizontalNormalCollisionSpd.Evaluate(
                        run.HorizontalNormalCollisionSpd
                    )
                + (1 - inputIntoWall)
                    * preset.VerticalSpeedGainActiveFromHorizontalNormalCollisionSpd.Evaluate(
                        run.HorizontalNormalCollisionSpd
                    )
                + preset.VerticalSpeedGainFromVerticalVelocityOnCollision.Evaluate(run.VerticalCollisionSpd);
        }

        run.SignBetweenInputAndWall = (int)MathU.Sign(wall.SignedAngleBetweenInputAndNormal);
        run.WallHorizontalMoveDirection = Rotations.Look(
            Vector3.Transform(normal, Rotations.AboutUp(-90 * run.SignBetweenInputAndWall)),
            run.WallHorizontalMoveDirection
        );
        var ahead = run.WallHorizontalMoveDirection.Forward();
        // Drops the part of the velocity that points into or out of the wall, so the acceleration
        // curves see only motion on its surface.
        var along = velocity - normal * Vector3.Dot(velocity, normal);
        var speed = Vector3.Dot(along, ahead);
        run.WallRunHorSpeed = speed * run.SignBetweenInputAndWall;

        ref var rotation = ref character.Transform.Rotation;
        rotation = Rotations.Look(
            Vector3.Transform(
                -normal.Horizontal(),
                Rotations.AboutUp(preset.CharacterDirectionCurve.Evaluate(run.WallRunHorSpeed))
            ),
            rotation
        );

        var rise =
            world.DT
            * (
                preset.VerticalPassiveAccelerationCurve.Evaluate(along.Y)
                + (1 - inputIntoWall) * preset.VerticalActiveAccelerationCurve.Evaluate(along.Y)
            );
        var push =
            world.DT
            * (
                (1 - inputIntoWall) * preset.HorizontalPassiveAccelerationCurve.Evaluate(speed)
                + inputIntoWall * preset.HorizontalActiveAccelerationCurve.Evaluate(speed)
            );
        // The rise is projected onto the wall: on a vertical wall normal.Y is 0 and nothing
        // changes, while at 0.6 only 0.64 of it stays vertical.
        velocity += new Vector3(0, rise, 0) - normal * (normal.Y * rise) + ahead * push;
    }

    public static void OnFinish(CharacterAspect character, in WorldContext world)
    {
        character.WallRunComponentData = new WallRunComponent();
        // Kept in another component, so this tick outlives the reset above.
        character.WallRunCheckerComponentData.LastWallRunTime = world.CurrentTick;
    }
}
