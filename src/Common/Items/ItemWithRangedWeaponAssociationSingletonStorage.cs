/*
 * Finds an item type's ranged settings in two steps: a map turns the type's number into an index,
 * and an array holds the settings hash there.
 */
using System.Collections.Frozen;

namespace Pexa.Common.Items;

/// <summary>Singleton that says which items shoot, and with which settings.</summary>
public struct ItemWithRangedWeaponAssociationSingletonStorage : IComponent
{
    public ItemWithRangedWeaponAssociationDataTableBlob? ItemsRangedWeaponDataBlob;

    /// <summary>
    /// On false, the hash is 0 if the table or the entry is missing, but keeps the entry's value if
    /// IsRangedWeapon is false.
    /// </summary>
    public readonly bool TryGetItemRangedPresetHash(ItemType type, out int hash)
    {
        hash = 0;
        if (
            ItemsRangedWeaponDataBlob == null
            || !ItemsRangedWeaponDataBlob.ItemsRangedWeaponAssociationMap.TryGetValue(type.EnumValue, out var index)
        )
            return false;
        var data = ItemsRangedWeaponDataBlob.RangedWeaponSettingsHashData[index];
        hash = data.RangedWeaponSettingsHash;
        return data.IsRangedWeapon;
    }

    /// <summary>
    /// Checks only that the type is mapped, so it also returns true for entries whose
    /// IsRangedWeapon is false.
    /// </summary>
    public readonly bool HasRangedPresetHash(ItemType type) =>
        ItemsRangedWeaponDataBlob != null
        && ItemsRangedWeaponDataBlob.ItemsRangedWeaponAssociationMap.ContainsKey(type.EnumValue);
}

/// <summary>
/// Map values must be valid indices into the array, as lookups don't check them.
/// </summary>
public sealed record ItemWithRangedWeaponAssociationDataTableBlob(
    FrozenDictionary<int, int> ItemsRangedWeaponAssociationMap,
    RangedWeaponSettingsHashData[] RangedWeaponSettingsHashData
);

public struct RangedWeaponSettingsHashData
{
    public bool IsRangedWeapon;
    public int RangedWeaponSettingsHash;
}
