using Engine.Splines;

namespace Pexa.Common.Splines.Components;

/// <summary>A spline that characters can ride, with its settings.</summary>
public struct SplineBlobAssetComponent : IComponent
{
    /// <summary>Whether characters keep the speed of the ride when they leave the spline.</summary>
    public bool SaveVelocityOnDetachment;

    /// <summary>Whether characters can only get on near the ends.</summary>
    public bool StartZoneAttachOnly;

    /// <summary>Whether the ride always goes towards the end.</summary>
    public bool IsOneWay;

    /// <summary>Whether the character stays upright on slopes.</summary>
    public bool UseProjectedSplineTangent;

    /// <summary>Whether the character turns with the spline.</summary>
    public bool UpdateTangent;
    public NativeSplineBlob Spline;
    public SplineType Type;

    /// <summary>Shares of the length: the start zone ends at the first, the end zone begins at the second.</summary>
    public float StartZone;
    public float EndZone;

    /// <summary>Seconds before the character starts to move.</summary>
    public float DelayBeforeMovement;
}

/// <summary>The spline in its runtime form, in world space. It is kept until the next frame after its entity was
/// destroyed.</summary>
public struct SplineComponent : IComponent, ICleanup
{
    public Spline Spline;
}

/// <summary>The baked data from which the spline was created.</summary>
public struct SplineBlobAssetReferenceCleanupComponent : IComponent, ICleanup
{
    public NativeSplineBlob Spline;
}
