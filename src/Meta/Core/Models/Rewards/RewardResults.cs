namespace Pexa.Meta.Models.Loot;

/// <summary>A reward that the rules worked out. Results of rules are shared: clone the loot before changing it.</summary>
/// <param name="NewSeed">To be stored once the reward is taken.</param>
public sealed record RewardResult(pexaDTO.Loot Loot, int[] Chests, int NewSeed, bool IsHidden);

public sealed record RewardsForBuyingLevelsResult(pexaDTO.Loot Loot, IReadOnlyList<RewardResult>? HiddenRewards);

public sealed record RoadmapCombinedRewardsResult(pexaDTO.Loot loot, int seed);

/// <param name="Loot">Null for an ad that pays nothing.</param>
public sealed record GenerateAdvertisingLootResult(pexaDTO.Loot? Loot, int NewSeed);
