/*
 * Starts and ends a ride in SplineInfoComponent. OnStart puts the character on the spline and
 * schedules the movement; OnFinish clears the ride's flags, notes the end tick and may pass the
 * ride's speed on to the character.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Attaches the character to the nearest spline and detaches them again. The spline systems move them along
/// it.</summary>
public readonly struct SplineMovementDataPrepareProcessor : ILocoProcessor<SplineMovementPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.Zipline;

    public static void OnStart(CharacterAspect character, in WorldContext world, in SplineMovementPreset preset)
    {
        ref var ride = ref character.SplineInfoData;
        // PositionOnSpline must be current here: after a Reset it is the world's origin.
        character.Transform.Position = ride.PositionOnSpline + preset.Offset;
        ride.OnSpline = true;
        ride.Offset = preset.Offset;
        ride.Speed = preset.Speed;
        ride.SpeedScale = preset.SaveSpeedScale;
        // The delay is cut to whole ticks: 0.5 at 30 ticks per second gives 15.
        ride.StartMovingTick = world.CurrentTick.Add(
            (ride.DelayBeforeMovement * world.SimulationTickRate).TruncToInt()
        );
    }

    public static void OnFinish(CharacterAspect character, in WorldContext world)
    {
        ref var ride = ref character.SplineInfoData;
        ride.OnSplineEdge = false;
        ride.OnSpline = false;
        ride.EndMovingTick = world.CurrentTick;
        // Leaving during the delay adds no momentum, and neither does a ride without movement,
        // which has no direction.
        if (
            ride.SaveVelocityOnDetachment
            && world.CurrentTickIsNewerThan(ride.StartMovingTick)
            && ride.DeltaPosition != Vector3.Zero
        )
            character.KinematicAndDynamicMovementData.DynamicVelocity +=
                ride.DeltaPosition.NormalizeOrZero() * ride.Speed * ride.SpeedScale;
    }
}
