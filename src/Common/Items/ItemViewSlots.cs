namespace Pexa.Common.Items;

/// <summary>On the root of an item's visual: finds its view slots by name hash.</summary>
public struct ItemViewSlots : IComponent
{
    public ItemViewSlotsBlob Blob;
}

public sealed class ItemViewSlotsBlob(Dictionary<uint, int> map)
{
    public readonly Dictionary<uint, int> Map = map;
}
