/*
 * Finds the view of a projectile in two steps: Map leads from a hash to an entry of Array, and
 * that entry's SkinsMap leads from a skin id to the index of a view.
 */
using System.Collections.Frozen;

namespace Pexa.Common.Ranged;

/// <summary>Singleton with the views of projectiles, by weapon and skin.</summary>
public struct RangedWeaponProjectileSkinStorage : IComponent
{
    public RangedWeaponProjectileSkinStorageBlob? Storage;

    public readonly bool TryGetSkinViewIndex(int hash, int skinId, out int index)
    {
        index = -1;
        if (Storage == null || !Storage.Map.TryGetValue(hash, out var dataIndex))
            return false;
        var data = Storage.Array[dataIndex];
        // An unknown skin isn't a failure: with SkinsMap {7: 3} and DefaultSkinIndex 1, skin 7
        // gives 3 and skin 8 gives 1. A failed lookup sets the index to 0, so the default must be
        // assigned after it.
        if (!data.SkinsMapIsValid || !data.SkinsMap!.TryGetValue(skinId, out index))
            index = data.DefaultSkinIndex;
        return true;
    }
}

public sealed record RangedWeaponProjectileSkinStorageBlob(
    FrozenDictionary<int, int> Map,
    RangedWeaponProjectileSkinData[] Array
);

public sealed record RangedWeaponProjectileSkinData(int DefaultSkinIndex, FrozenDictionary<int, int>? SkinsMap)
{
    public bool SkinsMapIsValid => SkinsMap != null;
}

/// <summary>Element of the list of templates for the views of projectiles.</summary>
public struct RangedWeaponProjectileViewElement : IBufferElement
{
    public Entity ProjectileViewEntity;
}
