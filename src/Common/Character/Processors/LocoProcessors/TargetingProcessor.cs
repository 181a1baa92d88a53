/*
 * Turns a character's body towards the selected target and keeps a separate pitch for aiming, each
 * within its own time window. OnStart stores the tick at which each window ends, Update checks it
 * through IsActive, works out the wanted rotation and lets RotateTo take one tick's step towards
 * it. OnFinish resets the pitch and leaves the body's heading as it is.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>For a while after the state began, turns the character towards the target, and aims up or down at
/// it.</summary>
public readonly struct TargetingProcessor : ILocoProcessor<TargetingPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.Targeting;

    /// <summary>
    /// Durations become whole ticks, rounded down: 0.55 s at a DT of 0.1 s gives 5. Replacing the
    /// whole component also puts the pitch back to identity.
    /// </summary>
    public static void OnStart(CharacterAspect character, in WorldContext world, in TargetingPreset preset) =>
        character.TargetingComponentData = new TargetingComponent
        {
            HorizontalTargetingDisableTick = world.CurrentTick.Add(
                (preset.HorizontalTargeting.TimeToTargeting / world.DT).TruncToInt()
            ),
            VerticalTargetingDisableTick = world.CurrentTick.Add(
                (preset.VerticalTargeting.TimeToTargeting / world.DT).TruncToInt()
            ),
            Offset = preset.AimingPointOffset,
        };

    public static void Update(CharacterAspect character, in WorldContext world, in TargetingPreset preset)
    {
        ref readonly var selected = ref character.SelectedTargetData;
        if (!selected.HasTarget)
            return;

        ref var transform = ref character.Transform;
        ref var targeting = ref character.TargetingComponentData;

        // The muzzle turns about this point. If the elevation were measured from the muzzle itself, shots would pass
        // below a near target.
        var pivot = transform.TransformPoint(new Vector3(0, preset.AimingPointOffset.Y, 0));
        if (
            preset.HorizontalTargeting.AutoTargetingEnabled && IsActive(targeting.HorizontalTargetingDisableTick, world)
        )
            transform.Rotation = RotateTo(
                transform.Rotation,
                preset.HorizontalTargeting,
                Rotations.Look((selected.Position - transform.Position).Horizontal(), transform.Rotation),
                world.DT
            );
        if (preset.VerticalTargeting.AutoTargetingEnabled && IsActive(targeting.VerticalTargetingDisableTick, world))
            targeting.TargetingVerticalDirection = RotateTo(
                targeting.TargetingVerticalDirection,
                preset.VerticalTargeting,
                Pitch(Elevation(selected.Position - pivot, preset.LowerAimingAngleLimit, preset.UpperAimingAngleLimit)),
                world.DT
            );
    }

    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.TargetingComponentData.TargetingVerticalDirection = Quaternion.Identity;

    /// <summary>
    /// The end tick itself still counts as active; an invalid tick counts as closed.
    /// </summary>
    static bool IsActive(Engine.Netcode.NetworkTick disableTick, in WorldContext world) =>
        disableTick.IsValid && !world.CurrentTick.IsNewerThan(disableTick);

    static float Elevation(Vector3 toTarget, float lower, float upper)
    {
        // Degrees above the horizon: a target 30 degrees from straight up yields 60. A zero vector
        // has no direction and counts as level.
        var elevation = toTarget == Vector3.Zero ? 0 : 90 - MathHelper.Angle(toTarget, Vector3.UnitY);
        return MathF.Max(lower, elevation < upper ? elevation : upper);
    }

    static Quaternion Pitch(float up) => Rotations.About(Vector3.UnitX, -up * Euler.ToRadians);

    /// <summary>Calculates one tick of a turn: at a fixed speed, or faster the further the target is away.</summary>
    public static Quaternion RotateTo(
        Quaternion rotation,
        in TargetingConfigurations config,
        Quaternion target,
        float dt
    )
    {
        // Covers a share of the remaining turn: dt 0.02 and coefficient 10 give 0.2, so 18 of 90
        // degrees. The cap at 1 prevents overshooting.
        if (config.TargetingSpeedMode == RotationSpeedMode.PRegulator)
            return Rotations.Slerp(
                rotation,
                target,
                dt * config.PRegulatorCoefficient < 1 ? MathF.Max(0, dt * config.PRegulatorCoefficient) : 1
            );
        if (config.TargetingSpeedMode != RotationSpeedMode.FixedSpeed)
            return rotation;
        // A quaternion and its negative are the same rotation, hence Abs; the cap keeps rounding
        // from making Acos return NaN.
        var closeness = MathF.Min(MathF.Abs(Quaternion.Dot(rotation, target)), 1);
        // Below about 0.16 degrees the turn is finished outright, which also keeps a zero angle
        // out of the division.
        if (closeness > 0.999999f)
            return target;
        var angle = 2 * (float)Math.Acos(closeness) * Euler.ToDegrees;
        // A speed of 180 and dt 0.02 allow 3.6 degrees, so 36 remaining degrees give a share of
        // 0.1.
        return Rotations.Slerp(rotation, target, MathF.Min(1, dt * config.TargetingFixedSpeed / angle));
    }
}
