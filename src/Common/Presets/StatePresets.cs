using Newtonsoft.Json;
using Pexa.Utils.Animator;

namespace Pexa.AuthoredAssets.Presets;

public struct ConstantAccelerationPreset
{
    public Vector3 Acceleration;
}

/// <summary>Shares of the capsule that a character usually has.</summary>
public struct CharacterCapsuleSizePreset
{
    public float ControllerHeight;
    public float ControllerWidth;
}

/// <summary>A wall run at given speeds; those of a <see cref="ProceduralWallRunPreset"/> follow from input and
/// impact.</summary>
public struct WallRunPreset
{
    /// <summary>By the time since the run began.</summary>
    public BlobAnimationCurve WallRunVerSpeed;

    /// <summary>Seconds after which the run ends.</summary>
    public float WallRunMaxTime;
    public float WallRunHorSpeed;
}

public enum VisualEffectConditionType
{
    HorizontalSpeed,
    VerticalSpeed,
    VelocityMagnitude,
}

public struct LocoSMVisualEffectCondition
{
    public Interval SpeedInterval;
    public VisualEffectConditionType VisualEffectConditionType;
}

/// <summary>Effects that come and go with the character's speed while a state lasts.</summary>
public struct LocoSMVisualEffectsPreset
{
    [JsonProperty("IntervalEffects")]
    public VisualEffectDataBlob[] IntervalEffectsBlobArray;
}

public struct VisualEffectDataBlob
{
    public LocoSMVisualEffectCondition[] Conditions;
    public bool AlignWithCharacterVelocityVector;

    /// <summary>Name hash of the view slot that holds the effect.</summary>
    public uint SlotHash;
}
