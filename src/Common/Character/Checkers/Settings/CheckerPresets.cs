namespace Pexa.Common.Character.Checkers.Settings;

/// <summary>Limits within which two contacts with a wall count as one run against it.</summary>
public struct HitDeltaPreset
{
    public float Delta;
    public float MaxDistanceToWall;
    public float MaxAngle;
}

/// <summary>Settings for finding the ground below a character. No checker reads them: the ground is found by the
/// character's own movement and by <see cref="DistanceToGroundPreset"/>.</summary>
public struct GroundCheckerPreset
{
    public float CapsuleCastOffset;
    public float MaxCapsuleCastLenght;
    public uint GroundLayers;
    public uint ReboundLayers;
    public float MaxGroundSlope;
}

public struct WallCheckerPreset
{
    /// <summary>Distance behind the character at which the casts start.</summary>
    public float CapsulecastOffset;
    public float MaxWallDistance;
    public int NumberOfCasts;
    public bool EnableFootPlacementCheck;
    public float FootPlacementHeightOffset;

    /// <summary>Degrees that the fan of casts spans.</summary>
    public float SectorAngle;
    public PhysicsCategoryTags BelongsTo;
    public PhysicsCategoryTags CollidesWith;
}

public struct WallRunCheckingPreset
{
    public float WallRunScanSideOffset;
    public float MaxWallRunWallScanDistance;
    public float WallRunForwardScanDistance;
    public float WallRunSideScanDistance;
    public PhysicsCategoryTags WallRunScanBelongsToLayerMask;
    public PhysicsCategoryTags WallRunScanLayerMask;

    /// <summary>Degrees; a wall that turns at least this far towards the runner counts as an obstacle.</summary>
    public float MinWallDirectionChangeConsideredObstacle;

    /// <summary>Degrees, below 0; where a wall turns at least this far away from the runner, it counts as
    /// ended.</summary>
    public float MinWallDirectionChangeConsideredBreak;
    public float WallHeightCheckMultiplier;
    public float CapsuleCheckRadiusMultiplier;
    public bool Logs;
}
