using Engine.Animation;
using Pexa.Utils.Animator;

namespace Pexa.Common.Combat.FrameData.Intervals;

// One record a kind of interval. An authored timeline names their fields; what it leaves out has the value given here.

/// <summary>A tap in this window chains the next step of the combo.</summary>
public struct TransitionInterval : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public FrameDataBlendType SeriesTransitionBlendLength;

    /// <summary>At the tap, not when the window closes.</summary>
    public bool PerformTransitionImmediately;
}

/// <summary>Switches a view slot of the character or of its held item on.</summary>
public struct SlotEnableIntervalBlob : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public NameHash<ViewLocoSlot> SlotHash;
    public bool IsCharacterSlot;
}

public struct ImpactEffectIntervalBlob : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public FixedString32 SlotName;
    public NameHash<SkinEffectsListBlob> ImpactEffectPreset;
}

/// <summary>The attack's hit shape is live.</summary>
public struct AttackIntervalBlob() : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public AttackColliderType AttackColliderType;
    public AttackType AttackType;

    /// <summary><c>None</c> stands for the hit type of the held item.</summary>
    public HitType HitType;
    public AttackPriority AttackPriority = 1;
    public HitReactionType EnemyHitReactionSuccess;
    public HitReactionType TeammateHitReactionSuccess;
    public HitReactionType SelfHitReactionOnTie;
    public bool AttackShouldKillEnemy;

    /// <summary>Clip frames by which a victim that is itself attacking reacts later.</summary>
    public int DelayFramesBeforeHitReaction;

    /// <summary>Where the victim is pushed, as the attacker sees it; only x and z count.</summary>
    public Vector3 HorizontalImpulseDirection = Vector3.UnitZ;

    /// <summary>Degrees by which the push may turn towards the victim.</summary>
    public float ImpulseDirectionMaxDispersion = 60;
    public bool RotateEffectToHitDirection;
    public NameHash<SkinEffectsListBlob> VisualImpactForEnemyPresetHash;
    public NameHash<SkinEffectsListBlob> VisualImpactForTeammatePresetHash;
    public bool EnableShakeImpactsForTeammates;
    public NameHash<ShakePresetBlob> SelfShakeOnStartPresetHash;
    public NameHash<ShakePresetBlob> SelfShakeOnHitPresetHash;
    public NameHash<ShakePresetBlob> TargetShakeOnHitPresetHash;
    public NameHash<ShakePresetBlob> SelfCameraShakeOnHit;
    public NameHash<ShakePresetBlob> TargetCameraShakeOnHit;
    public NameHash<HitStopPresetBlob> HitstopForSelf;
    public NameHash<HitStopPresetBlob> HitstopForTarget;
}

public struct ChargeIntervalBlob : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public int ChargesIncrement;
}

/// <summary>Drives the character forward along a speed curve.</summary>
public struct RootMotionIntervalBlob() : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public BlobAnimationCurve ForwardMoveSpeedCurveBlob;

    /// <summary>The motion stops this near to the target.</summary>
    public float DisableDistance;
    public bool StopOnBorders = true;
    public float BordersScanDistance = 0.6f;
    public float BordersScanHeight = 2;
    public float BordersScanRadiusMultiplier = 0.5f;
}

public enum ApplyAccelerationModes
{
    /// <summary>One push, when the interval begins.</summary>
    IncrementVelocity,

    /// <summary>Every tick of the interval.</summary>
    SteadyAcceleration,
}

public struct AccelerationIntervalBlob : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public ApplyAccelerationModes ApplyAccelerationMode;

    /// <summary>As the character sees it.</summary>
    public Vector3 Vector;
}

public enum InterruptInputType
{
    None = 0,
    Move = 1,
    Jump = 2,
    Slide = 3,
    Tap = 4,
    Any = 30,
}

/// <summary>Any of the inputs ends the attack.</summary>
public struct InterruptIntervalBlob() : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public InterruptInputType[] Inputs = [];
    public FrameDataBlendType SeriesTransitionBlendLength;
}

/// <summary>Turns the character towards its target or the stick.</summary>
public struct TargetingIntervalBlob() : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public TargetingPreset Preset = new() { TargetingMode = TargetingMode.Hybrid_AutoFirst, TargetingSpeed = 1080 };
}

public enum DashMoveMode : byte
{
    FixedSpeed,
    PRegulator,
    Curve,
}

/// <summary>Closes in on the target.</summary>
public struct DashIntervalBlob() : IFrameInterval
{
    public bool StopOnBorders = true;
    public float BordersScanDistance = 0.6f;
    public float BordersScanHeight = 2;
    public float BordersScanRadiusMultiplier = 0.5f;
    public FrameInterval Interval { get; set; }
    public bool AllowDashWithoutTarget;
    public DashMoveMode HorizontalDashVelocityMode;
    public DashMoveMode VerticalDashVelocityMode;
    public float MaxEndPointVelocity = 20;
    public float MaxDashDistance = 4;

    /// <summary>The dash stops this near to the target.</summary>
    public float DisableDashDistance = 0.9f;
    public float VerticalFixedSpeed;
    public BlobAnimationCurve VerticalDashVelocityCurve;
    public float VerticalPCoefficient;
    public float HorizontalFixedSpeed = 12;
    public BlobAnimationCurve HorizontalDashVelocityCurve;
    public float HorizontalPCoefficient;
}

/// <summary>Moves the character along authored velocity curves.</summary>
public struct AnimationRootMotionIntervalBlob : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public RootMotionPreset Preset;
}

public struct CameraShakeIntervalBlob : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public NameHash<ShakePresetBlob> ShakePresetHash;
}

/// <summary>Lets the player steer in the air.</summary>
public struct AirControlIntervalBlob : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public AirControlPreset Preset;
    public bool OverrideByDashInterval;
    public bool OverrideByTargetingInterval;
    public bool UpdateOnlyInTheAir;
}

/// <summary>Drives one animator parameter of the held item.</summary>
public struct PickupsAnimationParametersIntervalBlob : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public ParameterType Type;
    public ParameterKey ParameterName;
    public bool BoolValue;
    public float FloatValue;
    public int IntValue;
}
