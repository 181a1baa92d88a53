/*
 * Gives a grounded character a new velocity each tick. Update expresses the velocity in axes that
 * lie in the ground plane, gathers input, slope, heat and wall into a Step, and passes it to Next.
 * Next works on the Step and the preset alone, so it can be run without a character. FindWall
 * supplies the wall that makes Next bend the motion along it or stop it. Update then turns the
 * result back into world axes and stores the velocity, the results of the tick and the debug data.
 */
using Pexa.Utils;

namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Runs on the ground: changes the velocity along the ground a step towards what stick and camera ask
/// for.</summary>
public readonly struct LocomotionProcessor : ILocoProcessor<LocomotionPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.Locomotion;

    /// <summary>Input of one step of running. Velocities are in the ground's own frame, whose up is the ground's
    /// normal.</summary>
    public struct Step
    {
        public Vector3 Velocity;
        public Quaternion RunDirection;
        public bool Run;
        public float Deflection;

        /// <summary>Slope in degrees along the run direction, above 0 uphill.</summary>
        public float Slope;
        public float Heat;

        /// <summary>Normal of the wall that the character runs against, or null.</summary>
        public Vector3? Wall;
        public float DT;
    }

    public static void Update(CharacterAspect character, in WorldContext world, in LocomotionPreset preset)
    {
        ref readonly var body = ref character.CharacterBody;
        // In the air everything stays as it was: velocity, rotation and the stored results of the
        // last grounded tick.
        if (!body.IsGrounded)
            return;

        ref readonly var input = ref character.GeneralInputComponentData;
        ref var velocity = ref character.KinematicAndDynamicMovementData.DynamicVelocity;
        var normal = body.GroundHit.Normal;
        // These axes span the ground plane. The velocity's part along the normal is not carried
        // over, so writing the velocity back leaves the character moving along the ground.
        var ground = EngineMathExtensions.FromToRotation(Vector3.UnitY, normal);
        var right = Vector3.Transform(Vector3.UnitX, ground);
        var ahead = Vector3.Transform(Vector3.UnitZ, ground);
        var forward = input.ProcessedRunDirection.Forward();
        var stops =
            preset.StopsAtEdges
            && CombatExtensions.HasBorder(character.Transform, character.ColliderInfo, world, forward * 0.4f, 2, 0.5f);
        // At an edge Run is cleared, so the target speed is 0 and the character brakes. Slope
        // comes from the normal: level ground gives atan2(1, 0) = 90, less 90 is 0; a rise of 30
        // degrees ahead gives atan2(0.87, -0.5) = 120, so 30.
        var step = new Step
        {
            Velocity = new Vector3(Vector3.Dot(velocity, right), 0, Vector3.Dot(velocity, ahead)),
            RunDirection = input.ProcessedRunDirection,
            Run = input.Run && !stops,
            Deflection = input.MoveStickDeflection,
            Slope = input.Run ? (float)Math.Atan2(normal.Y, Vector3.Dot(forward, normal)) * Euler.ToDegrees - 90 : 0,
            Heat = character.HeatComponentData.Heat,
            Wall = FindWall(character.Touches, forward, preset.MaxGroundAngle),
            DT = world.DT,
        };
        var next = Next(step, preset, out var target);
        velocity = right * next.X + ahead * next.Z;

        ref var result = ref character.LocomotionComponentData;
        result.LocalCoordinatesVelocity = next;
        result.CachedRelativeVelocity = body.RelativeVelocity;
        // A zero vector has no direction, so the angle is 0 when either velocity is zero.
        result.DirDiffInputToVelocity =
            next == Vector3.Zero || target == Vector3.Zero ? 0 : MathHelper.SignedAngle(next, target, Vector3.UnitY);
        character.GroundData.GroundSlopeInCharacterDirection = step.Slope;
        character.LocomotionDebugData = new LocomotionDebugComponent
        {
            TargetVelocity = target,
            AgainstWall = step.Wall != null,
        };

        if (!preset.DisableControllerRotation)
        {
            ref var transform = ref character.Transform;
            transform.Rotation = Rotations.Look(input.ProcessedMoveDirection, transform.Rotation);
        }
    }

    /// <summary>The wall that the character runs against, or null. It counts only when all touched surfaces are walls
    /// in the run direction.</summary>
    public static Vector3? FindWall(ReadOnlySpan<Vector3> touches, Vector3 forward, float maxGroundAngle)
    {
        Vector3? wall = null;
        foreach (var normal in touches)
        {
            var away = normal.Horizontal();
            var ahead = forward.Horizontal();
            // The normal must have a horizontal part, must not point along the run direction, and
            // must be steeper than walkable ground. Normal (0, 0, -1) with forward (0, 0, 1) gives
            // 180 and 90 degrees and is a wall; a floor normal (0, 1, 0) fails the length test.
            var against =
                away.Length() * ahead.Length() >= 1e-15f
                && MathHelper.Angle(away, ahead) >= 90
                && (float)Math.Acos(Math.Clamp(normal.Y, -1, 1)) * Euler.ToDegrees > maxGroundAngle;
            // A single touch that is no such wall, for example a floor, cancels the walls found
            // before it.
            if (!against)
                return null;
            // With several walls the last one touched is returned; with no touches the result
            // stays null.
            wall = normal;
        }
        return wall;
    }

    /// <summary>Calculates the velocity after one tick, and the target velocity that it approaches.</summary>
    public static Vector3 Next(in Step step, in LocomotionPreset preset, out Vector3 target)
    {
        var velocity = step.Velocity;
        var direction = step.RunDirection.Forward();
        var maxSpeed = float.PositiveInfinity;
        if (step.Wall is { } wall)
        {
            // Both are the wall's normal turned a quarter about the vertical. `along` is 0 when
            // running straight at the wall and 90 when running parallel to it. For wall (0, 0, -1)
            // and direction (0.6, 0, 0.8) the angles are 53 and 127, so `along` is 37.
            var left = new Vector3(-wall.Z, wall.Y, wall.X);
            var right = new Vector3(wall.Z, wall.Y, -wall.X);
            var toLeft = MathHelper.Angle(left, direction);
            var toRight = MathHelper.Angle(right, direction);
            var along = 90 - MathF.Min(toLeft, toRight);
            if (along > preset.InputDirectionToWallStopThreshold)
            {
                direction = (toLeft < toRight ? left : right).NormalizeOrZero();
                // Keeps just the part of the velocity along the wall, so that none of the speed
                // into the wall is turned into speed along it.
                velocity = direction * Vector3.Dot(velocity, direction);
                maxSpeed = preset.RunAlongWallSpeedTargetCapFromInputToWallAngle.Evaluate(along);
            }
            else
            {
                // Velocity and target are now both zero, so the result is zero whatever the curves
                // give.
                velocity = Vector3.Zero;
                maxSpeed = 0;
            }
        }

        // Deflection blends between the nominal speeds: 2 and 6 with a half deflected stick give
        // 4. The slope and heat curves are added on top, so the sum can leave that range.
        var speed = !step.Run
            ? 0
            : preset.RunSpeedNominalMin
                + preset.SlopeAngleToSlopeMaxSpeed.Evaluate(step.Slope)
                + Math.Clamp(step.Deflection, 0, 1) * (preset.RunSpeedNominalMax - preset.RunSpeedNominalMin)
                + preset.HeatExtraSpeed.Evaluate(step.Heat);
        target = direction * speed;
        if (MathF.Abs(speed) > maxSpeed)
            target = direction * maxSpeed;

        // The unwanted parts of the velocity: sideways and backwards.
        var side = Vector3.Dot(new Vector3(direction.Z, direction.Y, -direction.X), velocity);
        var forward = Vector3.Dot(direction, velocity);
        var unwantedSide = Vector3.Transform(new Vector3(side, 0, 0), step.RunDirection);
        var unwantedBack = Vector3.Transform(new Vector3(0, 0, MathF.Min(forward, 0)), step.RunDirection);

        var difference = velocity - target;
        var excessSpeed = Vector3.Dot(direction, difference);
        // Without a target speed the ratio is taken as 1, which avoids a division by zero.
        var acceleration =
            preset.SlopeToAcceleration.Evaluate(step.Slope)
                * preset.SpeedProportionToSlopeAccelerationMultiplier.Evaluate(
                    target == Vector3.Zero ? 1 : velocity.Length() / target.Length()
                )
            - preset.OverspeedToOverspeedDeceleration.Evaluate(MathF.Max(0, excessSpeed))
            + preset.HeatAcceleration.Evaluate(step.Heat);
        // The extra push applies while the velocity has not passed the target. Its cap is what
        // closes the gap in this tick: 1 too slow with a tick of 0.05 allows at most 20.
        if (step.Run && target != Vector3.Zero && Vector3.Dot(target, difference) <= 0)
        {
            var push = preset.RunSpeedInDirectionToAcceleration.Evaluate(forward);
            acceleration += MathU.Sign(push) * MathF.Min(MathF.Abs(push), MathF.Abs(excessSpeed) / step.DT);
        }

        var change = direction * acceleration;
        // When running, just the sideways and backward parts are braked; without running, the
        // whole velocity is.
        if (step.Run)
            change -=
                Brake(unwantedBack, preset.ForwardUnwantedVelDeceleration.Evaluate(unwantedBack.Length()), step.DT)
                + Brake(unwantedSide, preset.SideUnwantedVelDeceleration.Evaluate(unwantedSide.Length()), step.DT);
        else
            change -= velocity.NormalizeOrZero() * preset.DecelerationNoInput.Evaluate(velocity.Length());

        change *= step.DT;
        // Once the step is at least as long as the remaining gap, the target is taken exactly, so
        // the velocity does not swing around it.
        var next = difference.LengthSquared() > change.LengthSquared() ? velocity + change : target;
        // At a wall the whole speed is laid along the chosen direction, so that braking or pushing
        // cannot bring back a part into the wall.
        return maxSpeed < float.PositiveInfinity ? direction * next.Length() : next;
    }

    /// <summary>A deceleration that at most stops the motion within the tick.</summary>
    static Vector3 Brake(Vector3 motion, float deceleration, float dt) =>
        motion.NormalizeOrZero() * MathF.Min(deceleration, motion.Length() / dt);
}
