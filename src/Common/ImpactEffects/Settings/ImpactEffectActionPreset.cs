namespace Pexa.Common.ImpactEffects.Settings;

/// <summary>Refers to an effect, as attacks, items, levels and kills do. It says which effect to play, and how it is
/// placed relative to its target.</summary>
public struct ImpactEffectActionPreset
{
    /// <summary>The <see cref="ImpactEffectPreset"/> to play; empty for no effect.</summary>
    public Hash128 PresetId;
    public Vector3 PositionOffset;

    /// <summary>Euler angles in radians, applied about X, then Y, then Z.</summary>
    public Vector3 Rotation;
    public bool AsChild;
    public bool UseBones;
    public PexaHumanBodyBones Bone;

    /// <summary>Creates a request for the effect, placed relative to a transform. Callers set the target and the
    /// start.</summary>
    public readonly ImpactEffectCreateRequest At(in LocalTransform transform) =>
        new()
        {
            EffectPresetId = PresetId,
            Position = transform.TransformPoint(PositionOffset),
            Rotation = transform.Rotation * Euler.Xyz(Rotation),
        };
}
