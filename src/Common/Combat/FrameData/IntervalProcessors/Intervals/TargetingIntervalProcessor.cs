namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

/// <summary>Turns the character towards the target, or in the direction of the stick.</summary>
public readonly struct TargetingIntervalProcessor : IIntervalProcessor<TargetingIntervalBlob>
{
    public static void OnUpdate(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in TargetingIntervalBlob interval
    )
    {
        ref readonly var preset = ref interval.Preset;
        var steers = character.GeneralInputComponentData.MoveStickDeflection > 0;
        var hasTarget = character.FrameDataState.HasTarget;
        var manual = preset.TargetingMode switch
        {
            TargetingMode.Auto => false,
            TargetingMode.Manual => true,
            TargetingMode.Hybrid_AutoFirst => !hasTarget,
            TargetingMode.Hybrid_ManualFirst => steers,
            _ => throw new ArgumentOutOfRangeException(
                nameof(interval),
                preset.TargetingMode,
                "unknown targeting mode"
            ),
        };
        if (manual && steers)
            RotateTo(
                character,
                context.WorldContext,
                preset,
                character.GeneralInputComponentData.ProcessedRunDirection
            );
        else if (!manual && hasTarget)
            AutoTargeting(character, context.WorldContext, preset);
    }

    /// <summary>Turns the character towards the target, about the vertical axis only. There is no turn if the target is
    /// directly above or below.</summary>
    static void AutoTargeting(in FrameDataAspect character, in WorldContext world, in TargetingPreset preset)
    {
        var toTarget = character.FrameDataState.LastTargetPosition - character.Transform.Position;
        toTarget.Y = 0;
        if (toTarget.LengthSquared() > Numbers.SmallestNormal)
            RotateTo(character, world, preset, Rotations.Look(toTarget));
    }

    static void RotateTo(
        in FrameDataAspect character,
        in WorldContext world,
        in TargetingPreset preset,
        Quaternion target
    ) =>
        character.Transform.Rotation = TargetingProcessor.RotateTo(
            character.Transform.Rotation,
            new TargetingConfigurations
            {
                TargetingSpeedMode = preset.RotationSpeedMode,
                TargetingFixedSpeed = preset.TargetingSpeed,
                PRegulatorCoefficient = preset.PCoefficient,
            },
            target,
            world.DT
        );
}
