using System.Numerics;
using Newtonsoft.Json;
using Pexa.Common.Structs;

namespace Pexa.AuthoredAssets.Presets;

public struct ConstantAccelerationPreset
{
    public Vector3 Acceleration;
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
