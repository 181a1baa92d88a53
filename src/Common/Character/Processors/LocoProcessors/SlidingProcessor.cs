/*
 * Moves a sliding character by curves over its speed along and across its facing. OnStart makes
 * sure of a minimum speed. Update smooths the stick for the animator and, on the ground, hands
 * velocity, rotation and SlidingComponent by reference to Slide. Slide first moves the rudder with
 * Steer, then turns the character, and last changes the velocity. The rudder's deflection lives in
 * SlidingComponent and carries over from tick to tick.
 */
using Pexa.Utils;

namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Lets the character slide down slopes and steer like a boat: the stick moves a rudder, the rudder turns the
/// character, and curves say how much of the speed follows the turn.</summary>
public readonly struct SlidingProcessor : ILocoProcessor<SlidingPreset>
{
    /// <summary>
    /// Steer and ClampAcceleration treat values up to this size as zero.
    /// </summary>
    const float Epsilon = 1.1920929e-7f;

    public static LocoFeatureMask Mask => LocoFeatureMask.Sliding;

    public static void OnStart(CharacterAspect character, in WorldContext world, in SlidingPreset preset)
    {
        ref readonly var body = ref character.CharacterBody;
        ref var velocity = ref character.KinematicAndDynamicMovementData.DynamicVelocity;
        var speed = velocity.Length();
        // Below a speed of 0.01 the velocity gives no usable direction, so the run direction is
        // taken, laid along the slope when grounded. Faster than that, just the missing speed is
        // added: 2 with a minimum of 5 gains 3.
        if (speed * speed < 1e-4f)
        {
            var direction = character.GeneralInputComponentData.ProcessedRunDirection.Forward();
            if (body.IsGrounded)
                direction = EngineMathExtensions.ProjectOntoPlane(direction, body.GroundHit.Normal).NormalizeOrZero();
            velocity += direction * preset.MinInitialSpeed;
        }
        else if (speed < preset.MinInitialSpeed)
            velocity += body.RelativeVelocity.NormalizeOrZero() * (preset.MinInitialSpeed - speed);
    }

    public static void Update(CharacterAspect character, in WorldContext world, in SlidingPreset preset)
    {
        ref var sliding = ref character.SlidingComponentData;
        var stick = character.InputDirection;
        // This comes before the ground check, so the animator's value keeps following the stick in
        // the air.
        sliding.SmoothInputDir = new Vector2(
            Smooth(sliding.SmoothInputDir.X, stick.X, world.DT * preset.AnimatorParameterSmoothingSpeedInputX),
            Smooth(sliding.SmoothInputDir.Y, stick.Y, world.DT * preset.AnimatorParameterSmoothingSpeedInputY)
        );

        ref readonly var body = ref character.CharacterBody;
        // In the air the velocity, the rotation and the rudder keep their values.
        if (!body.IsGrounded)
            return;
        Slide(
            ref character.KinematicAndDynamicMovementData.DynamicVelocity,
            ref character.Transform.Rotation,
            ref sliding,
            preset.InputStrategies.Evaluate(stick),
            body.GroundHit.Normal,
            world.DT,
            preset
        );
    }

    /// <summary>Calculates one tick of sliding on the ground.</summary>
    public static void Slide(
        ref Vector3 velocity,
        ref Quaternion rotation,
        ref SlidingComponent sliding,
        Vector2 steering,
        Vector3 normal,
        float dt,
        in SlidingPreset preset
    )
    {
        // The axes are taken before the turn below, so the velocity of this tick still follows the
        // old facing.
        var (forward, side) = SlopeAxes(rotation, normal);
        var yaw = rotation.Yaw();
        sliding.SlidingDirDifference = MathHelper.DeltaAngle(yaw, Rotations.Look(velocity, rotation).Yaw());
        sliding.RudderDeflection = Steer(sliding.RudderDeflection, steering, forward.Y, dt, preset);

        // The part of gravity along the slope: zero on level ground, and 5 for a gravity of 10 on
        // a slope of 30 degrees.
        var pull = EngineMathExtensions.ProjectOntoPlane(new Vector3(0, -preset.Gravity, 0), normal);
        var speed = (velocity + pull).Length();
        var difference = MathF.Abs(sliding.SlidingDirDifference);
        var rate = speed * preset.TurnRatePerMS * preset.TurnRateMultiplier.Evaluate(difference);
        // The rate grows with speed between two limits, and the minimum wins if they cross. A rate
        // of 60 with a maximum of 45, rudder -0.5 and a tick of 0.1 turns by -2.25 degrees.
        var turn =
            dt
            * sliding.RudderDeflection
            * MathF.Max(preset.MinTurnRate, rate < preset.MaxTurnRate ? rate : preset.MaxTurnRate);
        if (preset.EnableAutoTurn)
        {
            var remainingAngle = MathHelper.DeltaAngle(yaw, Rotations.Look(velocity + pull, rotation).Yaw());
            var maxTurn =
                dt
                * preset.AutoTurnAngularSpeed.Evaluate(speed)
                * preset.AutoTurnDirDifferenceMultiplier.Evaluate(difference);
            // Auto turn is added to the rudder's turn. By itself it goes no further than the
            // direction of motion.
            turn += MathU.Sign(remainingAngle) * MathF.Min(maxTurn, MathF.Abs(remainingAngle));
        }
        if (turn != 0)
            rotation = Rotations.AboutUp(turn) * Rotations.Look(rotation.Forward(), rotation);

        // Speeds along both axes as they will be once the slope has pulled for this tick; the
        // curves are read at these.
        var ahead = Vector3.Dot(forward, velocity + pull * dt);
        var across = Vector3.Dot(side, velocity + pull * dt);
        var along = preset.NormalAccelerationModifierOy.Evaluate(ahead);
        // The sign is against the drift, so a positive curve value brakes sideways motion.
        var sideways = -MathU.Sign(across) * preset.NormalAccelerationModifierOx.Evaluate(MathF.Abs(across));
        if (steering.LengthSquared() > 0)
        {
            // A stick at Y = 0 picks the back curve, but its weight is then 0.
            ref readonly var input = ref steering.Y > 0
                ? ref preset.ForwardInputAccelerationModifier
                : ref preset.BackInputAccelerationModifier;
            // At half deflection this is half the normal value plus a quarter of the input
            // curve's. The square is never negative, so the sign of the back curve itself decides
            // whether it brakes.
            along = (1 - MathF.Abs(steering.Y)) * along + input.Evaluate(ahead) * steering.Y * steering.Y;
            if (preset.EnableSideInputAccelerationModifier)
                sideways =
                    sideways * (1 - MathF.Abs(steering.X))
                    + preset.SideInputAccelerationModifier.Evaluate(MathF.Abs(across)) * steering.X * steering.X;
        }
        // Just the curves' part is limited, the slope's pull is not. ClampAcceleration keeps the
        // sign and cuts the size to that of the speed: at speed 2, -5 becomes -2, and at speed 0
        // it becomes 0.
        var change = new Vector2(
            ClampAcceleration(ahead, along) + Vector3.Dot(forward, pull),
            ClampAcceleration(across, sideways) + Vector3.Dot(side, pull)
        );

        var motion = new Vector2(Vector3.Dot(forward, velocity), Vector3.Dot(side, velocity));
        // Brings a slow character to a full stop instead of letting it creep. A slope that pulls
        // hard enough to lift the sum to AccelerationEpsilon keeps it sliding.
        if (
            steering == Vector2.Zero
            && motion.Length() < preset.StopHorizontalSpeed
            && (motion + change).Length() < preset.AccelerationEpsilon
        )
            velocity = Vector3.Zero;
        else
            velocity += (forward * change.X + side * change.Y) * dt;
    }

    /// <summary>The character's forward and right axes, projected onto the slope.</summary>
    static (Vector3 forward, Vector3 side) SlopeAxes(Quaternion rotation, Vector3 normal)
    {
        var pitch = MathHelper.Angle(normal, Vector3.UnitY) * Euler.ToRadians;
        // Level ground gives 90 degrees less 90, so no roll. A normal leaning 30 degrees to the
        // right gives 60 - 90 = -30, and the side axis dips to (0.87, -0.5, 0), at a right angle
        // to the normal.
        var roll =
            (float)
                Math.Atan2(
                    Vector3.Dot(Vector3.Transform(Vector3.UnitY, rotation), normal),
                    Vector3.Dot(Vector3.Transform(Vector3.UnitX, rotation), normal)
                )
            - MathF.PI / 2;
        return (
            Vector3.Transform(new Vector3(0, -(float)Math.Sin(pitch), (float)Math.Cos(pitch)), rotation),
            Vector3.Transform(new Vector3((float)Math.Cos(roll), (float)Math.Sin(roll), 0), rotation)
        );
    }

    /// <summary>The rudder's deflection after a tick: it follows the stick's side, and returns when the stick is
    /// released.</summary>
    public static float Steer(float rudder, Vector2 steering, float heading, float dt, in SlidingPreset preset)
    {
        // The rates are in percent of full deflection per second: 200 with a tick of 0.1 moves the
        // rudder by 0.2.
        if (MathF.Abs(steering.X) <= Epsilon)
            return MathHelper.MoveTowards(rudder, 0, MathF.Abs(preset.RudderRecenteringRate / 100 * dt));
        var angle = MathHelper.DeltaAngle(heading, Rotations.Look(new Vector3(steering.X, 0, steering.Y)).Yaw());
        var further = MathU.Sign(angle) == MathU.Sign(rudder) && MathF.Abs(angle) > MathF.Abs(rudder);
        // The deflection rate applies when the rudder moves further out on its own side. To cross
        // over, say from -0.4 towards 1, it uses the recentering rate.
        var rate = further ? preset.RudderDeflectionRate : preset.RudderRecenteringRate;
        return MathHelper.MoveTowards(rudder, MathU.Sign(angle), MathF.Abs(rate / 100 * dt));
    }

    /// <summary>Limits an acceleration to the speed that it acts on.</summary>
    public static float ClampAcceleration(float velocity, float acceleration) =>
        MathF.Abs(acceleration) <= Epsilon
            ? 0
            : MathF.CopySign(MathF.Abs(acceleration) < MathF.Abs(velocity) ? acceleration : velocity, acceleration);

    /// <summary>
    /// The clamped share keeps a long tick from overshooting `to`.
    /// </summary>
    static float Smooth(float from, float to, float share) => from + (to - from) * Math.Clamp(share, 0, 1);
}
