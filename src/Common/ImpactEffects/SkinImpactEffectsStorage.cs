using System.Collections.Frozen;

namespace Pexa.Common.ImpactEffects;

/// <summary>Singleton with the effects of weapons and attacks, by hash. Each can have variants for item
/// skins.</summary>
public struct SkinImpactEffectsStorage : IComponent
{
    public SkinImpactEffectsStorageBlob? Storage;

    public readonly bool TryGetImpactEffect(int hash, in ItemHandCharacter item, out ImpactEffectActionPreset preset) =>
        Find(hash, item.Type.EnumValue != 0, item.SkinId, out preset);

    public readonly bool TryGetImpactEffect(int hash, int itemSkinID, out ImpactEffectActionPreset preset) =>
        Find(hash, true, itemSkinID, out preset);

    readonly bool Find(int hash, bool bySkin, int skin, out ImpactEffectActionPreset preset)
    {
        preset = default;
        if (hash == 0 || Storage == null || !Storage.Map.TryGetValue(hash, out var index))
            return false;
        var list = Storage.Array[index];
        if (!bySkin || !list.EffectsPerSkinIsValid || !list.EffectsPerSkin.TryGetValue(skin, out preset))
            preset = list.Default;
        return true;
    }
}

public sealed record SkinImpactEffectsStorageBlob(FrozenDictionary<int, int> Map, SkinEffectsListBlob[] Array);

public sealed record SkinEffectsListBlob(
    ImpactEffectActionPreset Default,
    FrozenDictionary<int, ImpactEffectActionPreset> EffectsPerSkin
)
{
    public bool EffectsPerSkinIsValid => EffectsPerSkin.Count > 0;
}
