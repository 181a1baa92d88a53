namespace Pexa.AuthoredAssets.Presets.StateMachine;

/// <summary>Settings for when a wall run begins and ends. Nothing reads them: a hero's machine says that in the conditions
/// of its transitions.</summary>
public sealed class WallRunConditionSettings
{
    /// <summary>Angle between the input and the wall's normal, in degrees.</summary>
    public Interval WallRunActivationThreshold;

    /// <summary>Whether there must be a wall at the height of the feet.</summary>
    public bool EnableFootPlacementCheck;
    public float MaxAcceptableDistanceToWallBreak;
    public float MaxAcceptableDistanceToObstacle;

    /// <summary>How much the wall may turn within <see cref="WallRunSameSideCheckTime"/> while it stays on the same
    /// side of the hero.</summary>
    public Interval SameWallRunSideWallNormalChangeInterval;
    public float WallRunSameSideCheckTime;

    /// <summary>Maximum angle in degrees at which another wall counts as the one that the hero has just left.</summary>
    public float WallRunToSameNormalMaxAngle;

    /// <summary>Seconds before a hero can run along the same wall again.</summary>
    public float WallRunToSameNormalCooldown;

    /// <summary>Height at which the wall is probed, from 0 at the bottom of the capsule to 1 at its top.</summary>
    public float WallHeightCheckMultiplier;
}
