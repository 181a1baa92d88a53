using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>Settings for how a hero runs. Speeds are in m/s, accelerations in m/s², angles in degrees. A slope is
/// positive uphill.</summary>
public struct LocomotionPreset
{
    public float RunSpeedNominalMin;
    public float RunSpeedNominalMax;

    /// <summary>Increase of the maximum speed by the slope.</summary>
    public BlobAnimationCurve SlopeAngleToSlopeMaxSpeed;

    /// <summary>Acceleration by the speed in the wanted direction. Negative speeds occur in sharp turns.</summary>
    public BlobAnimationCurve RunSpeedInDirectionToAcceleration;
    public BlobAnimationCurve SlopeToAcceleration;
    public BlobAnimationCurve SpeedProportionToSlopeAccelerationMultiplier;

    /// <summary>Deceleration by the excess over the wanted speed.</summary>
    public BlobAnimationCurve OverspeedToOverspeedDeceleration;

    // Deceleration of the velocity in unwanted directions, along the character's forward and sideways axes.
    public BlobAnimationCurve ForwardUnwantedVelDeceleration;
    public BlobAnimationCurve SideUnwantedVelDeceleration;

    /// <summary>Deceleration by speed while there is no input.</summary>
    public BlobAnimationCurve DecelerationNoInput;

    /// <summary>Maximum angle in degrees between the run direction and the wall's normal at which a hero stops at the
    /// wall. At larger angles they run along it.</summary>
    public float InputDirectionToWallStopThreshold;

    /// <summary>Maximum speed along a wall, by the angle between the input and the wall's normal.</summary>
    public BlobAnimationCurve RunAlongWallSpeedTargetCapFromInputToWallAngle;

    /// <summary>Steepest slope that counts as ground.</summary>
    public float MaxGroundAngle;

    public BlobAnimationCurve HeatAcceleration;
    public BlobAnimationCurve HeatExtraSpeed;
    public bool DisableControllerRotation;

    /// <summary>Whether a hero stops where the ground ends.</summary>
    public bool StopsAtEdges;
}
