namespace Pexa.Common.LocoStateMachine.Settings;

public struct JumpPreset
{
    /// <summary>Velocity that is added at the jump, relative to the direction in which the character runs.</summary>
    public Vector3 JumpVelocity;

    // Parts of the velocity before the jump that are dropped.
    public bool OverrideVerticalVelocity;
    public bool OverrideHorizontalVelocityOz;
    public bool OverrideHorizontalVelocityOx;
}

/// <summary>The forward direction of a jump off a wall.</summary>
public enum JumpTargetingMode
{
    RunDirection,
    WorldForwardDirection,
    InputDirectionMirroredByWall,
    InputDirectionButMinimalWallAngle,
    RunDirectionMirroredByWall,
}

public struct WallJumpPreset
{
    public Vector3 JumpVelocity;
    public JumpTargetingMode JumpTargetingMode;
    public bool NullifyVerRbVelocityBeforeJump;
    public bool NullifyHorRbVelocityBeforeJump;

    /// <summary>Minimum angle between the jump and the wall's normal, for
    /// <see cref="JumpTargetingMode.InputDirectionButMinimalWallAngle"/>.</summary>
    public float BorderlineWallAngle;
    public float WallJumpOutMaxSpeed;
    public float WallJumpAlongMaxSpeed;
}
