namespace Pexa.AuthoredAssets.Presets.StateMachine;

/// <summary>When a wall run begins, and what ends it.</summary>
public sealed class WallRunConditionSettings
{
    /// <summary>Between the input and the perpendicular of the wall, in degrees.</summary>
    public Interval WallRunActivationThreshold;

    /// <summary>Only where there is room for the feet.</summary>
    public bool EnableFootPlacementCheck;
    public float MaxAcceptableDistanceToWallBreak;
    public float MaxAcceptableDistanceToObstacle;

    /// <summary>How far the wall may turn within the time below while it stays on the same side of the hero.</summary>
    public Interval SameWallRunSideWallNormalChangeInterval;
    public float WallRunSameSideCheckTime;

    /// <summary>Walls that differ by no more degrees count as the one that was left.</summary>
    public float WallRunToSameNormalMaxAngle;

    /// <summary>Seconds before the wall that was left holds again.</summary>
    public float WallRunToSameNormalCooldown;

    /// <summary>Where the wall is looked for: 0 at the foot of the capsule, 1 at its top.</summary>
    public float WallHeightCheckMultiplier;
}
