namespace Pexa.Common.Items;

/// <summary>Singleton with the names by which sounds refer to item skins: the item's name, and the skin's index among
/// those of its item, from "0".</summary>
public sealed class ItemSkinsNameDataTable(Dictionary<ItemSkinPair, (string Item, string Label)> names) : IComponent
{
    public IReadOnlyDictionary<ItemSkinPair, (string Item, string Label)> Names => names;
}
