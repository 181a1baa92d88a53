using System.Collections.Frozen;

namespace Pexa.Common.Items;

/// <summary>Singleton that says how items look on dispensers and in the HUD, by item type.</summary>
public struct ItemsViewDataTable : IComponent
{
    public ItemsViewDataTableBlob? ItemsViewBlob;

    public readonly bool TryGetOverrideItemView(ItemType type, out int index)
    {
        index = 0;
        return ItemsViewBlob is { HaveOverrideDispenserView: true }
            && ItemsViewBlob.OverrideIndex.TryGetValue(type.EnumValue, out index);
    }

    public readonly bool TryGetItemTweenData(ItemType type, out ItemDispenserDefatulPositionComponent data)
    {
        data = default;
        return ItemsViewBlob != null && ItemsViewBlob.ItemsAttachDataData.TryGetValue(type.EnumValue, out data);
    }

    public readonly bool TryGetItemProgressBarData(ItemType type, out ItemProgressBarVisualData data)
    {
        data = default;
        return ItemsViewBlob != null && ItemsViewBlob.ItemsProgressBarVisualData.TryGetValue(type.EnumValue, out data);
    }
}

public sealed record ItemsViewDataTableBlob(
    bool HaveOverrideDispenserView,
    FrozenDictionary<int, ItemDispenserDefatulPositionComponent> ItemsAttachDataData,
    FrozenDictionary<int, int> OverrideIndex,
    FrozenDictionary<int, ItemProgressBarVisualData> ItemsProgressBarVisualData
);

/// <summary>How an item is placed on a dispenser.</summary>
public struct ItemDispenserDefatulPositionComponent : IComponent
{
    public bool EnableModelHolderTransformOverride;
    public Vector3 Position;
    public Quaternion Rotation;
}

public struct ItemProgressBarVisualData
{
    public int ProgressBarVisualType;
    public FixedString64 ItemIconPath;
    public FixedString64 ItemNameAlias;
}

/// <summary>Element of the singleton list of visuals that dispensers show instead of those of the skin.</summary>
public struct ItemTableVisual : IBufferElement
{
    public TemplateReference EntityTemplateReference;
}
