using System.Collections.Frozen;

namespace Pexa.Common.Items;

/// <summary>Singleton with the properties of each kind of item.</summary>
public struct ItemCommonDataTable : IComponent
{
    /// <summary>Template for dropped items.</summary>
    public Entity DispenserTemplateEntity;
    public ItemCommonDataTableBlob? ItemsCommonDataBlobAssetRef;

    public readonly bool TryGetItemCommonData(ItemType type, out ItemCommonData data) =>
        TryGet(type, ItemsCommonDataBlobAssetRef?.ItemsCommonDataData, out data);

    public readonly bool TryGetItemConsumablesData(ItemType type, out ItemConsumables consumables) =>
        TryGet(type, ItemsCommonDataBlobAssetRef?.ItemsConsumableData, out consumables);

    public readonly bool TryGetItemTargetingPresetHash(ItemType type, out int hash) =>
        TryGet(type, ItemsCommonDataBlobAssetRef?.ItemsTargetSelectionPresetsData, out hash);

    public readonly HitType GetItemHitType(ItemType type) =>
        TryGetItemCommonData(type, out var data) ? data.HitType : HitType.None;

    readonly bool TryGet<T>(ItemType type, T[]? values, out T value)
        where T : struct
    {
        value = default;
        if (values == null || !ItemsCommonDataBlobAssetRef!.ItemsMap.TryGetValue(type.EnumValue, out var index))
            return false;
        value = values[index];
        return true;
    }
}

/// <summary>The properties of items. <see cref="ItemsMap"/> gives the index in the three arrays for an item
/// type.</summary>
public sealed record ItemCommonDataTableBlob(
    FrozenDictionary<int, int> ItemsMap,
    ItemConsumables[] ItemsConsumableData,
    int[] ItemsTargetSelectionPresetsData,
    ItemCommonData[] ItemsCommonDataData
);

public struct ItemCommonData()
{
    /// <summary>Seconds that a used-up item stays in the hand.</summary>
    public float DelayItemDisappear = 0.3f;
    public NameHash<SkinEffectsListBlob> EffectOnPickingUpHash;
    public ImpactEffectActionPreset DropEffect;
    public ImpactEffectActionPreset DisappearEffectOnVisuals;
    public HitType HitType;

    /// <summary>Seconds after which a dropped item disappears.</summary>
    public float PickupDespawnAfterDropDelay = 15;
}

/// <summary>Element of the singleton list of item ids, as the menus use them. The index is the item type.</summary>
public struct ItemIdElement : IBufferElement
{
    public int Id;
}
