using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>Settings for how a hero runs along a wall: accelerations with and without input, and speed gained from the
/// impact.</summary>
public struct ProceduralWallRunPreset
{
    /// <summary>Weight of the input by its angle to the wall: 0 is into the wall, 180 away from it.</summary>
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
