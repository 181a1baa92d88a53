namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Turns the character towards its target for a while after the state began, and aims up or down at it.</summary>
public readonly struct TargetingProcessor : ILocoProcessor<TargetingPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.Targeting;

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

        // The muzzle swings about this point. Aimed from the muzzle itself, shots would pass below whoever is near.
        var pivot = transform.TransformPoint(new Vector3(0, preset.AimingPointOffset.Y, 0));
        if (preset.HorizontalTargeting.AutoTargetingEnabled && IsOpen(targeting.HorizontalTargetingDisableTick, world))
            transform.Rotation = RotateTo(
                transform.Rotation,
                preset.HorizontalTargeting,
                Rotations.Look((selected.Position - transform.Position).Horizontal(), transform.Rotation),
                world.DT
            );
        if (preset.VerticalTargeting.AutoTargetingEnabled && IsOpen(targeting.VerticalTargetingDisableTick, world))
            targeting.TargetingVerticalDirection = RotateTo(
                targeting.TargetingVerticalDirection,
                preset.VerticalTargeting,
                Pitch(Elevation(selected.Position - pivot, preset.LowerAimingAngleLimit, preset.UpperAimingAngleLimit)),
                world.DT
            );
    }

    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.TargetingComponentData.TargetingVerticalDirection = Quaternion.Identity;

    static bool IsOpen(Engine.Netcode.NetworkTick disableTick, in WorldContext world) =>
        disableTick.IsValid && !world.CurrentTick.IsNewerThan(disableTick);

    static float Elevation(Vector3 way, float lower, float upper)
    {
        var elevation = way == Vector3.Zero ? 0 : 90 - MathHelper.Angle(way, Vector3.UnitY);
        return MathF.Max(lower, elevation < upper ? elevation : upper);
    }

    static Quaternion Pitch(float up) => Rotations.About(Vector3.UnitX, -up * Euler.ToRadians);

    /// <summary>One tick of a turn: at a fixed speed, or the faster the further it is.</summary>
    public static Quaternion RotateTo(Quaternion rotation, in TargetingConfigurations way, Quaternion target, float dt)
    {
        if (way.TargetingSpeedMode == RotationSpeedMode.PRegulator)
            return Rotations.Slerp(
                rotation,
                target,
                dt * way.PRegulatorCoefficient < 1 ? MathF.Max(0, dt * way.PRegulatorCoefficient) : 1
            );
        if (way.TargetingSpeedMode != RotationSpeedMode.FixedSpeed)
            return rotation;
        var closeness = MathF.Min(MathF.Abs(Quaternion.Dot(rotation, target)), 1);
        if (closeness > 0.999999f)
            return target;
        var angle = 2 * (float)Math.Acos(closeness) * Euler.ToDegrees;
        return Rotations.Slerp(rotation, target, MathF.Min(1, dt * way.TargetingFixedSpeed / angle));
    }
}
