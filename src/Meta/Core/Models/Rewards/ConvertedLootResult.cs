namespace Pexa.Meta.Models.Loot;

/// <summary>A loot after cards and shards that the player cannot use were turned into something else.</summary>
public sealed record ConvertedLootResult(pexaDTO.Loot Loot, ConvertedData ConvertedData, bool HasConvertedLoot);

/// <summary>What was turned into what, by hero.</summary>
public sealed record ConvertedData(
    IReadOnlyDictionary<int, ConvertedLootResultItem> Cards,
    IReadOnlyDictionary<int, ConvertedLootResultItem> Shards
);

/// <summary>So many cards or shards became this loot.</summary>
public sealed record ConvertedLootResultItem(pexaDTO.Loot Loot, long SourceAmount);
