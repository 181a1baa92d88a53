namespace Pexa.Common.LocoStateMachine.Settings;

public struct JumpPreset
{
    /// <summary>Added to the capsule's velocity at the jump, in the frame that the character runs in.</summary>
    public Vector3 JumpVelocity;

    // What is forgotten of the velocity before the jump.
    public bool OverrideVerticalVelocity;
    public bool OverrideHorizontalVelocityOz;
    public bool OverrideHorizontalVelocityOx;
}

/// <summary>What counts as forward for a jump off a wall.</summary>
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

    /// <summary>Least angle between jump and wall normal, for
    /// <see cref="JumpTargetingMode.InputDirectionButMinimalWallAngle"/>.</summary>
    public float BorderlineWallAngle;
    public float WallJumpOutMaxSpeed;
    public float WallJumpAlongMaxSpeed;
}
