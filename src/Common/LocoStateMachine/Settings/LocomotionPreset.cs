using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>How a hero runs. Speeds in m/s, accelerations in m/s², angles in
/// degrees; a slope is positive uphill.</summary>
public struct LocomotionPreset
{
    public float RunSpeedNominalMin;
    public float RunSpeedNominalMax;

    /// <summary>Extra top speed by slope.</summary>
    public BlobAnimationCurve SlopeAngleToSlopeMaxSpeed;

    /// <summary>Acceleration by the speed towards where the player wants to go;
    /// negative speeds are sharp turns.</summary>
    public BlobAnimationCurve RunSpeedInDirectionToAcceleration;
    public BlobAnimationCurve SlopeToAcceleration;
    public BlobAnimationCurve SpeedProportionToSlopeAccelerationMultiplier;

    /// <summary>How fast speed above the wanted one is lost.</summary>
    public BlobAnimationCurve OverspeedToOverspeedDeceleration;

    // Velocity that points elsewhere than wanted, along the character's forward and sideways axes.
    public BlobAnimationCurve ForwardUnwantedVelDeceleration;
    public BlobAnimationCurve SideUnwantedVelDeceleration;

    /// <summary>Braking by speed, while the stick rests.</summary>
    public BlobAnimationCurve DecelerationNoInput;

    /// <summary>Running into a wall more squarely than this stops the hero.</summary>
    public float InputDirectionToWallStopThreshold;

    /// <summary>Top speed along a wall, by the angle between input and the wall's normal.</summary>
    public BlobAnimationCurve RunAlongWallSpeedTargetCapFromInputToWallAngle;

    /// <summary>Steeper surfaces are no floor.</summary>
    public float MaxGroundAngle;

    public BlobAnimationCurve HeatAcceleration;
    public BlobAnimationCurve HeatExtraSpeed;
    public bool DisableControllerRotation;
}
