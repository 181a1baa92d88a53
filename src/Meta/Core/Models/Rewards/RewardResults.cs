namespace Pexa.Meta.Models.Loot;

/// <summary>A reward that the rules have computed. Results of rules are shared, so clone the loot before you change
/// it.</summary>
/// <param name="NewSeed">The random seed to store once the player has taken the reward.</param>
public sealed record RewardResult(pexaDTO.Loot Loot, int[] Chests, int NewSeed, bool IsHidden);

public sealed record RewardsForBuyingLevelsResult(pexaDTO.Loot Loot, IReadOnlyList<RewardResult>? HiddenRewards);

public sealed record RoadmapCombinedRewardsResult(pexaDTO.Loot loot, int seed);

/// <param name="Loot">The reward; null for an ad that gives none.</param>
public sealed record GenerateAdvertisingLootResult(pexaDTO.Loot? Loot, int NewSeed);
