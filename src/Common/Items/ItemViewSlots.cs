namespace Pexa.Common.Items;

/// <summary>On the root of an item's visual: maps the hashes of slot names to the indices of its view slots.</summary>
public struct ItemViewSlots : IComponent
{
    public ItemViewSlotsBlob Blob;
}

public sealed class ItemViewSlotsBlob(Dictionary<uint, int> map)
{
    public readonly Dictionary<uint, int> Map = map;
}
