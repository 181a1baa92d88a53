using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>How the model follows the character's direction: the smaller the factors, the smoother the turns. With 0,
/// it follows at once.</summary>
public struct FollowingAnimatorPreset
{
    public float SmoothSpeed;

    /// <summary>Maximum change of the animators' turn parameter, in degrees a second.</summary>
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

/// <summary>Velocities of a character that is moved by an animation, by time.</summary>
public struct RootMotionPreset
{
    public BlobAnimationCurve VelocityX;
    public BlobAnimationCurve VelocityY;
    public BlobAnimationCurve VelocityZ;
    public BlobAnimationCurve AngularVelocityX;
    public BlobAnimationCurve AngularVelocityY;
    public BlobAnimationCurve AngularVelocityZ;
}
