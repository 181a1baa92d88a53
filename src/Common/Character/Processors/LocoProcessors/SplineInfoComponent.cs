/*
 * Holds the state of spline riding that SplineMovementDataPrepareProcessor shares with the spline
 * systems. The nearest spline's position must be known before a ride starts, since the processor
 * places the character there. At the start it writes the ride's speed, offset and start tick, and
 * at the end it reads the last movement to pass on momentum.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>The spline nearest to the character, and the character's ride along a spline.</summary>
[Sync]
public struct SplineInfoComponent : IComponent
{
    [Sync]
    public bool OnSpline;

    [Sync]
    public bool IsForwardMove;

    [Sync]
    public bool OnSplineEdge;

    [Sync]
    public bool UseProjectedSplineTangent;

    [Sync]
    public bool SaveVelocityOnDetachment;

    [Sync]
    public bool UpdateTangent;

    [Sync]
    public NetworkTick StartMovingTick;

    [Sync]
    public NetworkTick EndMovingTick;

    [Sync(Quantization = 1000)]
    public float Speed;

    [Sync(Quantization = 1000)]
    public float DelayBeforeMovement;

    [Sync]
    public SplineType Type;

    [Sync]
    public Entity Spline;

    /// <summary>
    /// Reset sets this to infinity, so the sync has to allow that value.
    /// </summary>
    [Sync(Quantization = 1000, MayBeInfinite = true)]
    public float DistanceToClosedSpline;

    [Sync(Quantization = 100000)]
    public float SplineTime;

    [Sync(Quantization = 1000)]
    public Vector3 PositionOnSpline;

    /// <summary>
    /// On detachment its direction alone counts; the size of the momentum comes from Speed and
    /// SpeedScale.
    /// </summary>
    [Sync(Quantization = 1000)]
    public Vector3 DeltaPosition;

    [Sync(Quantization = 1000)]
    public Vector3 Offset;

    [Sync(Quantization = 1000)]
    public Vector3 SpeedScale;

    /// <summary>Forgets the nearest spline, but keeps the times of the last ride.</summary>
    public void Reset()
    {
        Spline = Entity.Null;
        DistanceToClosedSpline = float.PositiveInfinity;
        SplineTime = 0;
        PositionOnSpline = Vector3.Zero;
    }
}
