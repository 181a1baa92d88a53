using Engine.Animation;
using Pexa.Utils.Animator;

namespace Pexa.Common.Combat.FrameData.Intervals;

// There is one struct for each kind of interval. Authored timelines set their fields by name; for missing fields, the
// defaults given here are used.

/// <summary>Interval in which a tap continues the combo with its next step.</summary>
public struct TransitionInterval : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public FrameDataBlendType SeriesTransitionBlendLength;

    /// <summary>Whether the next step starts at the tap, not at the end of the interval.</summary>
    public bool PerformTransitionImmediately;
}

/// <summary>Enables a view slot of the character or of the held item.</summary>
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

/// <summary>Interval in which the attack's shape hits others.</summary>
public struct AttackIntervalBlob() : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public AttackColliderType AttackColliderType;
    public AttackType AttackType;

    /// <summary>Type of the hit; <c>None</c> stands for the hit type of the held item.</summary>
    public HitType HitType;
    public AttackPriority AttackPriority = 1;
    public HitReactionType EnemyHitReactionSuccess;
    public HitReactionType TeammateHitReactionSuccess;
    public HitReactionType SelfHitReactionOnTie;
    public bool AttackShouldKillEnemy;

    /// <summary>Number of clip frames by which the reaction is delayed if the victim is attacking too.</summary>
    public int DelayFramesBeforeHitReaction;

    /// <summary>Direction of the push in the attacker's own space; only x and z are used.</summary>
    public Vector3 HorizontalImpulseDirection = Vector3.UnitZ;

    /// <summary>Degrees by which the push may be turned towards the victim.</summary>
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

/// <summary>Moves the character forward by a speed curve.</summary>
public struct RootMotionIntervalBlob() : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public BlobAnimationCurve ForwardMoveSpeedCurveBlob;

    /// <summary>Distance from the target at which the movement stops.</summary>
    public float DisableDistance;
    public bool StopOnBorders = true;
    public float BordersScanDistance = 0.6f;
    public float BordersScanHeight = 2;
    public float BordersScanRadiusMultiplier = 0.5f;
}

public enum ApplyAccelerationModes
{
    /// <summary>Adds the vector to the velocity once, when the interval begins.</summary>
    IncrementVelocity,

    /// <summary>Accelerates by the vector in each tick of the interval.</summary>
    SteadyAcceleration,
}

public struct AccelerationIntervalBlob : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public ApplyAccelerationModes ApplyAccelerationMode;

    /// <summary>Velocity or acceleration in the character's own space.</summary>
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

/// <summary>Interval in which any of the given inputs ends the attack.</summary>
public struct InterruptIntervalBlob() : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public InterruptInputType[] Inputs = [];
    public FrameDataBlendType SeriesTransitionBlendLength;
}

/// <summary>Turns the character towards the target, or in the direction of the stick.</summary>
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

/// <summary>Moves the character quickly towards the target.</summary>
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

    /// <summary>Distance from the target at which the dash stops.</summary>
    public float DisableDashDistance = 0.9f;
    public float VerticalFixedSpeed;
    public BlobAnimationCurve VerticalDashVelocityCurve;
    public float VerticalPCoefficient;
    public float HorizontalFixedSpeed = 12;
    public BlobAnimationCurve HorizontalDashVelocityCurve;
    public float HorizontalPCoefficient;
}

/// <summary>Moves the character by authored velocity curves.</summary>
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

/// <summary>Sets one animator parameter of the held item.</summary>
public struct PickupsAnimationParametersIntervalBlob : IFrameInterval
{
    public FrameInterval Interval { get; set; }
    public ParameterType Type;
    public ParameterKey ParameterName;
    public bool BoolValue;
    public float FloatValue;
    public int IntValue;
}
