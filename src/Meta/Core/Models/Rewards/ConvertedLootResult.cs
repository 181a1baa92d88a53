namespace Pexa.Meta.Models.Loot;

/// <summary>Loot in which cards and shards that the player can't use were converted to something else.</summary>
public sealed record ConvertedLootResult(pexaDTO.Loot Loot, ConvertedData ConvertedData, bool HasConvertedLoot);

/// <summary>Which cards and shards were converted, by hero.</summary>
public sealed record ConvertedData(
    IReadOnlyDictionary<int, ConvertedLootResultItem> Cards,
    IReadOnlyDictionary<int, ConvertedLootResultItem> Shards
);

/// <summary>The loot that replaces a number of cards or shards.</summary>
/// <param name="SourceAmount">Number of cards or shards that were converted.</param>
public sealed record ConvertedLootResultItem(pexaDTO.Loot Loot, long SourceAmount);
