using System.Collections.Frozen;
using Engine.Hosting;

namespace Pexa.Common.Items;

/// <summary>Singleton with the visuals of each item in each skin.</summary>
public struct ItemSkinsDataTable : IComponent
{
    public ItemSkinsDataBlob? ItemsSkinsBlob;

    public readonly bool HasItemViewData(int itemId, int skinId, out FirstIndexAndLength data)
    {
        data = default;
        return ItemsSkinsBlob != null
            && ItemsSkinsBlob.ItemsView.TryGetValue(new ItemSkinPair(itemId, skinId), out data);
    }

    public readonly bool TryGetItemViewData(int itemId, int skinId, out FirstIndexAndLength data)
    {
        if (HasItemViewData(itemId, skinId, out data))
            return true;
        Log.Error($"item with id:{itemId} and skin id:{skinId} was not founded on ItemTable!");
        return false;
    }

    public readonly ItemAttachHierarchy[] GetItemViewData(in FirstIndexAndLength data) =>
        ItemsSkinsBlob!.ItemsAttachData[data.Index];

    public readonly bool TryGetItemBaseSkinID(int itemId, out int baseSkinId)
    {
        baseSkinId = 0;
        if (ItemsSkinsBlob != null && ItemsSkinsBlob.ItemsBaseSkinID.TryGetValue(itemId, out baseSkinId))
            return true;
        Log.Error($"Item with id:{itemId} has not base skin, please check configs");
        return false;
    }
}

public sealed record ItemSkinsDataBlob(
    FrozenDictionary<ItemSkinPair, FirstIndexAndLength> ItemsView,
    FrozenDictionary<int, int> ItemsBaseSkinID,
    ItemAttachHierarchy[][] ItemsAttachData
);

public readonly struct ItemSkinPair(int itemId, int skinId) : IEquatable<ItemSkinPair>
{
    public readonly int ItemId = itemId;
    public readonly int SkinId = skinId;

    public bool Equals(ItemSkinPair other) => ItemId == other.ItemId && SkinId == other.SkinId;

    public override bool Equals(object? other) => other is ItemSkinPair pair && Equals(pair);

    public override int GetHashCode() => unchecked(SkinId + 23 * ItemId + 8993);
}

/// <summary>Says where the visuals of an item in a skin are stored: they start at <see cref="First"/> in the list of
/// <see cref="ItemSkinVisualElement"/>. <see cref="Index"/> is that of their attach data.</summary>
public struct FirstIndexAndLength
{
    public int First;
    public int Length;
    public int Index;
}

/// <summary>How a visual is attached to a character while the item is in use, and while it is put away.</summary>
public struct ItemAttachHierarchy
{
    public LocalTransform ActiveAttach;
    public PexaHumanBodyBones ActiveBone;
    public LocalTransform InactiveAttach;
    public PexaHumanBodyBones InactiveBone;
}

/// <summary>Element of the singleton list of the visuals of all items and skins.</summary>
public struct ItemSkinVisualElement : IBufferElement
{
    public TemplateReference EntityTemplateReference;
}
