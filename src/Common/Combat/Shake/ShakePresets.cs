using Pexa.Utils.Animator;

namespace Pexa.Common.Combat.Shake.Components;

/// <summary>Singleton with the presets for shakes of bodies and cameras.</summary>
public struct ShakePresetStorageSingleton : IComponent
{
    /// <summary>Template of the impulse that shakes all cameras nearby.</summary>
    public Entity WorldImpulseEntity;
    public ShakeStorageBlob Data;

    public readonly bool HasItem(int hash, out int index) => Data.HasItem(hash, out index);

    public readonly ref readonly ShakePresetBlob GetPreset(int index) => ref Data.Array[index];
}

public sealed class ShakeStorageBlob(IReadOnlyDictionary<string, ShakePresetBlob> presets)
    : PresetStorage<ShakePresetBlob>(presets);

public struct ShakePresetBlob
{
    public int StartOffsetFrames;
    public float Duration;
    public float Frequency;
    public int DampingRatio;
    public BlobAnimationCurve IntensityCurve;
    public Vector3 ShakeDirections;
    public bool DisableYShakeIfGrounded;
    public bool EnableWorldImpulse;
    public bool ImpulseAffectsAttacker;
    public float WorldImpulseRadius;
    public float WorldImpulseDissipationDistance;
    public BlobAnimationCurve WorldImpulseDissipationCurve;
}

/// <summary>An impulse that spreads from its entity's position and shakes cameras.</summary>
[Sync]
public struct WorldImpulse : IComponent
{
    [Sync]
    public Entity Source;

    [Sync]
    public NetworkTick BeginTick;

    [Sync]
    public NetworkTick EndTick;

    [Sync]
    public int ShakePresetID;
}
