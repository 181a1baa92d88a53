using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>How the model follows the heading: the smaller the factors, the softer the turns. 0 follows at
/// once.</summary>
public struct FollowingAnimatorPreset
{
    public float SmoothSpeed;

    /// <summary>Degrees a second by which the turn that animators are told may change.</summary>
    public float TurnAngleLerpMultiplier;
}

public enum RecenterType
{
    ToTarget,
    ToAttackerWhenHit,
}

public struct CameraTargetRecenterPreset
{
    public float SightZoneAngle;
    public RecenterType RecenterType;
    public float MaxRecenterDuration;
    public float RotationLerpMultiplier;
}

/// <summary>Velocities that an animation gives its character, by time.</summary>
public struct RootMotionPreset
{
    public BlobAnimationCurve VelocityX;
    public BlobAnimationCurve VelocityY;
    public BlobAnimationCurve VelocityZ;
    public BlobAnimationCurve AngularVelocityX;
    public BlobAnimationCurve AngularVelocityY;
    public BlobAnimationCurve AngularVelocityZ;
}
