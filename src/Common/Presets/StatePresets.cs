using Newtonsoft.Json;
using Pexa.Utils.Animator;

namespace Pexa.AuthoredAssets.Presets;

public struct ConstantAccelerationPreset
{
    public Vector3 Acceleration;
}

/// <summary>Size of the capsule in a state, relative to the character's usual size.</summary>
public struct CharacterCapsuleSizePreset
{
    public float ControllerHeight;
    public float ControllerWidth;
}

/// <summary>Preset for a wall run with fixed speeds. No feature reads it: heroes run by
/// <see cref="ProceduralWallRunPreset"/>, in which the speeds follow from input and impact.</summary>
public struct WallRunPreset
{
    /// <summary>Vertical speed by the time since the run began.</summary>
    public BlobAnimationCurve WallRunVerSpeed;

    /// <summary>Maximum duration in seconds.</summary>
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

/// <summary>Visual effects of a state that are shown or hidden by the character's speed.</summary>
public struct LocoSMVisualEffectsPreset
{
    [JsonProperty("IntervalEffects")]
    public VisualEffectDataBlob[] IntervalEffectsBlobArray;
}

public struct VisualEffectDataBlob
{
    public LocoSMVisualEffectCondition[] Conditions;
    public bool AlignWithCharacterVelocityVector;

    /// <summary>Hash of the name of the view slot that contains the effect.</summary>
    public uint SlotHash;
}
