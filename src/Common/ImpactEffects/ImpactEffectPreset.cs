using Engine.Rendering;

namespace Pexa.Common.ImpactEffects;

/// <summary>Element of the singleton list of all effects.</summary>
public struct ImpactEffectPreset : IBufferElement
{
    public Hash128 Id;
    public ImpactEffectAssetBlob Asset;

    /// <summary>Template of the outline zone that the effect creates, or null.</summary>
    public Entity OutlineZoneEntity;
}

/// <summary>The light of an effect, in metres and seconds.</summary>
public sealed class EffectLight
{
    public Color Color = Color.White;
    public float Range = 5,
        Strength = 1.5f,
        Seconds = 0.25f;
}

/// <summary>The parts of an effect. Its particles are loaded when it is first played.</summary>
public sealed class ImpactEffectAssetBlob
{
    public const int NoSound = -1;

    public int SoundIndex { get; init; } = NoSound;
    public Asset<ParticleRecipe>? vfx { get; init; }
    public EffectLight? Light { get; init; }

    // Placement relative to a target that the effect follows.
    public Vector3 PositionOffset { get; init; }
    public Quaternion RotationOffset { get; init; } = Quaternion.Identity;
    public bool StartedLoading { get; private set; }

    public bool HasVfx => vfx != null;

    /// <summary>Whether loading is finished. Particles that can't be loaded are left out.</summary>
    public bool VfxReady => vfx == null || vfx.Status is LoadStatus.Completed or LoadStatus.Failed;
    public bool IsLoadingCompleted => VfxReady;

    public bool LoadAsync()
    {
        if (!StartedLoading)
            vfx?.StartLoading();
        StartedLoading = true;
        return VfxReady;
    }

    /// <summary>Duration of the particles; 0 if there are none.</summary>
    public float GetLongestDurationInSeconds() => vfx?.Result?.Length ?? 0;
}
