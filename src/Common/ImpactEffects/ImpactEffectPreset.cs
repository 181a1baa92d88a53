using Engine.Rendering;

namespace Pexa.Common.ImpactEffects;

/// <summary>One list a world: everything that can be played as an effect.</summary>
public struct ImpactEffectPreset : IBufferElement
{
    public Hash128 Id;
    public ImpactEffectAssetBlob Asset;

    /// <summary>Template of a zone whose outline the effect shows, or null.</summary>
    public Entity OutlineZoneEntity;
}

/// <summary>The flash of an effect: metres and seconds.</summary>
public sealed class EffectLight
{
    public Color Color = Color.White;
    public float Range = 5,
        Strength = 1.5f,
        Seconds = 0.25f;
}

/// <summary>What an effect is made of. Its particles are loaded when it is first played.</summary>
public sealed class ImpactEffectAssetBlob
{
    public const int NoSound = -1;

    public int SoundIndex { get; init; } = NoSound;
    public Asset<ParticleRecipe>? vfx { get; init; }
    public EffectLight? Light { get; init; }

    // Where it sits on a target that it follows.
    public Vector3 PositionOffset { get; init; }
    public Quaternion RotationOffset { get; init; } = Quaternion.Identity;
    public bool StartedLoading { get; private set; }

    public bool HasVfx => vfx != null;

    /// <summary>Nothing is left to wait for; particles that can't be loaded are left out.</summary>
    public bool VfxReady => vfx == null || vfx.Status is LoadStatus.Completed or LoadStatus.Failed;
    public bool IsLoadingCompleted => VfxReady;

    public bool LoadAsync()
    {
        if (!StartedLoading)
            vfx?.StartLoading();
        StartedLoading = true;
        return VfxReady;
    }

    /// <summary>0 while there are no particles.</summary>
    public float GetLongestDurationInSeconds() => vfx?.Result?.Length ?? 0;
}
