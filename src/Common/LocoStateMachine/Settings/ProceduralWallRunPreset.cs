using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>How a hero runs along a wall: accelerations with and without input, and what the impact gives.</summary>
public struct ProceduralWallRunPreset
{
    /// <summary>By the angle of the input to the wall: 0 into it, 180 away from it.</summary>
    public BlobAnimationCurve WallInputProportionCurve;
    public BlobAnimationCurve VerticalActiveAccelerationCurve;
    public BlobAnimationCurve VerticalPassiveAccelerationCurve;
    public BlobAnimationCurve HorizontalActiveAccelerationCurve;
    public BlobAnimationCurve HorizontalPassiveAccelerationCurve;
    public BlobAnimationCurve CharacterDirectionCurve;
    public BlobAnimationCurve VerticalSpeedGainActiveFromHorizontalNormalCollisionSpd;
    public BlobAnimationCurve VerticalSpeedGainPassiveFromHorizontalNormalCollisionSpd;
    public BlobAnimationCurve VerticalSpeedGainFromVerticalVelocityOnCollision;
}
