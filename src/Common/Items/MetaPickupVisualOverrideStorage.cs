using System.Collections.Frozen;

namespace Pexa.Common.Items;

/// <summary>Singleton with the visuals that the menus show instead of those of the match. The skin id -1 stands for an
/// item's base skin.</summary>
public struct MetaPickupVisualOverrideStorage : IComponent
{
    public MetaPickupVisualOverrideStorageBlob? Storage;

    public readonly bool TryGetPickupVisualOverride(int pickupId, int pickupSkinId, out int index)
    {
        index = 0;
        return Storage is { IsValid: true }
            && Storage.Map.TryGetValue(new ItemSkinPair(pickupId, pickupSkinId), out index);
    }
}

public sealed record MetaPickupVisualOverrideStorageBlob(FrozenDictionary<ItemSkinPair, int> Map)
{
    public bool IsValid => Map.Count > 0;
}

public struct MetaPickupVisualOverrideElement : IBufferElement
{
    public TemplateReference EntityTemplateReference;
}
