namespace Pexa.Common.Combat.HitStop.Components;

/// <summary>All hit stops: the short freeze when a blow lands. One a world.</summary>
public struct HitStopPresetStorageSingleton : IComponent
{
    public Entity WorldImpulseEntity;
    public HitStopStorageBlob Data;

    public readonly bool HasItem(int hash, out int index) => Data.HasItem(hash, out index);

    public readonly ref readonly HitStopPresetBlob GetPreset(int index) => ref Data.Array[index];
}

public sealed class HitStopStorageBlob(IReadOnlyDictionary<string, HitStopPresetBlob> presets)
    : PresetStorage<HitStopPresetBlob>(presets);

public struct HitStopPresetBlob
{
    /// <summary>Clip frames from the hit until the freeze.</summary>
    public int StartOffsetFrames;

    /// <summary>Seconds from the hit until the end of the freeze.</summary>
    public float Duration;
    public bool NullifySpeedForDuration;
    public float SpeedMultiplier;
}
