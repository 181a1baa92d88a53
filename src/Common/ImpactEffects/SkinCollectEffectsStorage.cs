using System.Collections.Frozen;

namespace Pexa.Common.ImpactEffects;

/// <summary>Singleton with the effects that characters show when they take an item, by the item's effect hash and
/// skin.</summary>
public struct SkinCollectEffectsStorage : IComponent
{
    public SkinCollectEffectsStorageBlob? Storage;

    public readonly bool TryGetImpactEffect(int hash, int itemSkinID, out ItemSkinsCollectEffect preset)
    {
        preset = default;
        if (hash == 0 || Storage == null || !Storage.Map.TryGetValue(hash, out var index))
            return false;
        var list = Storage.Array[index];
        if (!list.CollectEffectsPerSkinIsValid || !list.CollectEffectsPerSkin.TryGetValue(itemSkinID, out preset))
            preset = list.DefaultCollectEffect;
        return true;
    }
}

public sealed record SkinCollectEffectsStorageBlob(FrozenDictionary<int, int> Map, SkinCollectEffectsListBlob[] Array);

public sealed record SkinCollectEffectsListBlob(
    ItemSkinsCollectEffect DefaultCollectEffect,
    FrozenDictionary<int, ItemSkinsCollectEffect> CollectEffectsPerSkin
)
{
    public bool CollectEffectsPerSkinIsValid => CollectEffectsPerSkin.Count > 0;
}

public struct ItemSkinsCollectEffect
{
    public ImpactEffectActionPreset CollectEffect;
    public uint CollectEffectSlot;
    public bool PlayForOthers;

    /// <summary>Duration in seconds.</summary>
    public float CollectEffectDuration;
}
