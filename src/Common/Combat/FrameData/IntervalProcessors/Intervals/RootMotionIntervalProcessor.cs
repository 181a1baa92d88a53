namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

/// <summary>Moves the character forward until they are close to the target.</summary>
public readonly struct RootMotionIntervalProcessor : IIntervalProcessor<RootMotionIntervalBlob>
{
    public static void OnBegin(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in RootMotionIntervalBlob interval
    ) =>
        character.CharacterRootMotionComponentData = new CharacterRootMotionComponent
        {
            RootMotionStartPosition = character.Transform.Position,
            RootMotionStartRotation = character.Transform.Rotation,
        };

    public static void OnUpdate(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in RootMotionIntervalBlob interval
    )
    {
        ref readonly var state = ref character.FrameDataState;
        var toTarget = state.LastTargetPosition - character.Transform.Position;
        var stops =
            state.HasTarget
                && toTarget.X * toTarget.X + toTarget.Z * toTarget.Z
                    <= interval.DisableDistance * interval.DisableDistance
            || interval.StopOnBorders
                && CombatExtensions.HasBorder(
                    character,
                    context.WorldContext,
                    character.Transform.Forward * interval.BordersScanDistance,
                    interval.BordersScanHeight,
                    interval.BordersScanRadiusMultiplier
                );
        character.KinematicAndDynamicData.KinematicVelocity = stops
            ? Vector3.Zero
            : character.Transform.Forward
                * (
                    character.EvaluateOverAttack(interval.ForwardMoveSpeedCurveBlob, blob, context.WorldContext)
                    * blob.ClipSpeed
                );
    }

    public static void OnEnd(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in RootMotionIntervalBlob interval
    ) => character.KinematicAndDynamicData.KinematicVelocity = Vector3.Zero;
}
