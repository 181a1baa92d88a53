/*
 * Drives a dash by setting the character's kinematic velocity on each update. OnBegin stores the
 * starting position, against which OnUpdate measures the distance covered. OnUpdate then picks a
 * direction, checks the reasons to stop, and either zeroes the velocity or has it computed from
 * the interval's horizontal and vertical speed modes. OnEnd clears the velocity, which would
 * otherwise outlast the dash.
 */
using Pexa.Utils.Animator;

namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

/// <summary>Dashes towards the target, or straight ahead without one.</summary>
public readonly struct DashIntervalProcessor : IIntervalProcessor<DashIntervalBlob>
{
    /// <summary>
    /// Lets the scan for deadly objects act as a hit box that looks for attack colliders.
    /// </summary>
    static readonly CollisionFilter Hazards = new(
        EngineConstants.Physics.HitBox,
        EngineConstants.Physics.AttackCollider
    );

    public static void OnBegin(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in DashIntervalBlob interval
    ) => character.FrameDataState.CharacterPositionOnDashBegin = character.Transform.Position;

    public static void OnUpdate(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in DashIntervalBlob interval
    )
    {
        ref readonly var state = ref character.FrameDataState;
        if (!state.HasTarget && !interval.AllowDashWithoutTarget)
            return;
        var position = character.Transform.Position;
        var toTarget = state.LastTargetPosition - position;
        var direction = state.HasTarget ? toTarget.NormalizeOrZero() : character.Transform.Forward;
        // The dash may begin before the character has turned to where it goes.
        var ahead = (direction with { Y = 0 }).NormalizeOrZero() * interval.BordersScanDistance;
        // Lengths are compared as squares: with a limit of 5, a dash that is 5.1 from its start
        // gives 26.01 against 25 and stops. The distance is the straight line from the start, not
        // the path travelled.
        var stops =
            Vector3.DistanceSquared(state.CharacterPositionOnDashBegin, position)
                > interval.MaxDashDistance * interval.MaxDashDistance
            || state.HasTarget
                && toTarget.LengthSquared() <= interval.DisableDashDistance * interval.DisableDashDistance
            || interval.StopOnBorders
                && (
                    // Whoever has leapt over an edge already needs the dash to get across.
                    HasBorder(context, character, interval, ahead)
                        && (character.Body.IsGrounded || !HasBorder(context, character, interval, Vector3.Zero))
                    || IsDeadly(context, position + ahead)
                );
        // The stop isn't remembered. It is decided anew on each update, so the dash goes on if its
        // cause disappears within the interval.
        character.KinematicAndDynamicData.KinematicVelocity = stops
            ? Vector3.Zero
            : Velocity(context, character, blob, interval, direction);
    }

    public static void OnEnd(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in DashIntervalBlob interval
    ) => character.KinematicAndDynamicData.KinematicVelocity = Vector3.Zero;

    static bool HasBorder(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        in DashIntervalBlob interval,
        Vector3 ahead
    ) =>
        CombatExtensions.HasBorder(
            character,
            context.WorldContext,
            ahead,
            interval.BordersScanHeight,
            interval.BordersScanRadiusMultiplier
        );

    /// <summary>
    /// Looks for a red special object within 0.3 of the point. Other attack colliders found there
    /// don't stop the dash.
    /// </summary>
    static bool IsDeadly(in IntervalsExecutor.Context context, Vector3 position)
    {
        context.Hits.Clear();
        context.WorldContext.PhysicsWorld.OverlapSphere(position, 0.3f, Hazards, context.Hits);
        foreach (var hit in context.Hits)
            if (
                context.World.TryGet(hit.Entity, out SpecialObject hazard)
                && hazard.Type == SpecialObjectType.RedObject
            )
                return true;
        return false;
    }

    static Vector3 Velocity(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in DashIntervalBlob interval,
        Vector3 direction
    )
    {
        // The direction is split without normalising its parts, so each speed is scaled by its
        // share: for a direction of (0.6, 0.8, 0), a horizontal speed of 10 gives 6.
        var velocity =
            new Vector3(direction.X, 0, direction.Z)
                * Speed(
                    context,
                    character,
                    blob,
                    interval.HorizontalDashVelocityMode,
                    interval.HorizontalDashVelocityCurve,
                    interval.HorizontalFixedSpeed,
                    interval.HorizontalPCoefficient
                )
            + new Vector3(0, direction.Y, 0)
                * Speed(
                    context,
                    character,
                    blob,
                    interval.VerticalDashVelocityMode,
                    interval.VerticalDashVelocityCurve,
                    interval.VerticalFixedSpeed,
                    interval.VerticalPCoefficient
                );
        // The limit applies to the combined velocity and keeps its direction. With a limit of 10,
        // (12, 0, 0) becomes (10, 0, 0).
        return velocity.LengthSquared() > interval.MaxEndPointVelocity * interval.MaxEndPointVelocity
            ? velocity.NormalizeOrZero() * interval.MaxEndPointVelocity
            : velocity;
    }

    static float Speed(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        DashMoveMode mode,
        BlobAnimationCurve curve,
        float fixedSpeed,
        float coefficient
    )
    {
        switch (mode)
        {
            case DashMoveMode.FixedSpeed:
                return fixedSpeed;
            case DashMoveMode.PRegulator:
                var current = character.Body.RelativeVelocity.Length();
                var wanted = Vector3.Distance(character.SelectedTarget.Position, character.Transform.Position);
                // The distance to the target serves as the wanted speed, so the dash slows as it
                // gets close. At speed 2, distance 6, a step of 0.02 and a coefficient of 5, the
                // result is 2 + 4 * 0.1 = 2.4.
                return current + (wanted - current) * (context.WorldContext.DT * coefficient);
            case DashMoveMode.Curve:
                return character.EvaluateOverAttack(curve, blob, context.WorldContext);
            default:
                throw new ArgumentOutOfRangeException(nameof(mode));
        }
    }
}
