namespace Pexa.Common.Items;

/// <summary>How sounds call each skin of each item: by the item's name, and by the skin's place among those of its item, from "0".
/// One a world.</summary>
public sealed class ItemSkinsNameDataTable(Dictionary<ItemSkinPair, (string Item, string Label)> names) : IComponent
{
    public IReadOnlyDictionary<ItemSkinPair, (string Item, string Label)> Names => names;
}
