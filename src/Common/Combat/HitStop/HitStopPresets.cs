namespace Pexa.Common.Combat.HitStop.Components;

/// <summary>Singleton with the presets for hit stops: the short freeze when an attack hits.</summary>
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
    /// <summary>Number of clip frames from the hit to the start of the freeze.</summary>
    public int StartOffsetFrames;

    /// <summary>Seconds from the hit to the end of the freeze.</summary>
    public float Duration;
    public bool NullifySpeedForDuration;
    public float SpeedMultiplier;
}
