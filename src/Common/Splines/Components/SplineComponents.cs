using Engine.Splines;

namespace Pexa.Common.Splines.Components;

/// <summary>A spline to ride, and how it is ridden.</summary>
public struct SplineBlobAssetComponent : IComponent
{
    /// <summary>Who lets go keeps the speed of the ride.</summary>
    public bool SaveVelocityOnDetachment;

    /// <summary>It can only be got on to near its ends.</summary>
    public bool StartZoneAttachOnly;

    /// <summary>Always towards the end.</summary>
    public bool IsOneWay;

    /// <summary>The rider stays upright on slopes.</summary>
    public bool UseProjectedSplineTangent;

    /// <summary>The rider turns with the spline.</summary>
    public bool UpdateTangent;
    public NativeSplineBlob Spline;
    public SplineType Type;

    /// <summary>Below the first share of the length lies the start, above the second the end.</summary>
    public float StartZone;
    public float EndZone;

    /// <summary>Seconds that a rider hangs still first.</summary>
    public float DelayBeforeMovement;
}

/// <summary>The spline in the world, ready to be asked. Outlives its entity until the next frame begins.</summary>
public struct SplineComponent : IComponent, ICleanup
{
    public Spline Spline;
}

/// <summary>What the spline was made from.</summary>
public struct SplineBlobAssetReferenceCleanupComponent : IComponent, ICleanup
{
    public NativeSplineBlob Spline;
}
