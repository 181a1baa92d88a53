namespace Pexa.Common.ImpactEffects.Settings;

/// <summary>An effect as attacks, items, levels and kills name it: what to play, and how it sits on its
/// target.</summary>
public struct ImpactEffectActionPreset
{
    /// <summary>The <see cref="ImpactEffectPreset"/> to play; empty for no effect.</summary>
    public Hash128 PresetId;
    public Vector3 PositionOffset;

    /// <summary>Euler angles in radians, turned about X, then Y, then Z.</summary>
    public Vector3 Rotation;
    public bool AsChild;
    public bool UseBones;
    public PexaHumanBodyBones Bone;

    /// <summary>The effect as it sits on something that stands at a place. Callers add for whom and when.</summary>
    public readonly ImpactEffectCreateRequest At(in LocalTransform place) =>
        new()
        {
            EffectPresetId = PresetId,
            Position = place.TransformPoint(PositionOffset),
            Rotation = place.Rotation * Euler.Xyz(Rotation),
        };
}
