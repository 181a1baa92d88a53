namespace Pexa.Meta.Models.FandraPass;

/// <summary>How a season looks, and what its purchase window advertises.</summary>
public sealed record FandraPassVisualModel(
    string SeasonName,
    string ModuleBackground,
    Gradient? ModuleBackgroundGradient,
    string PopupBackground,
    string PanelSprite,
    string PanelEffectSprite,
    int HeroId,
    int Value,
    int NumberOfExtraLevels,
    string Discount,
    int SeasonNumber
);

/// <summary>The rewards of the free and the paid track, by level.</summary>
public sealed record FandraPassRewards(
    IReadOnlyDictionary<int, RewardResult> FreeRewards,
    IReadOnlyDictionary<int, RewardResult> PaidRewards
);

/// <summary>Settings of the reward that the player gets again and again after the last level.</summary>
public sealed record FandraPassInfiniteRewardSettings(int RewardsPerDay, Schedule Schedule, int PointsNeeded);

/// <param name="Loot">The reward; null while none is due. In that case the seed is 0.</param>
public sealed record GetFandraPassInfiniteRewardResult(pexaDTO.Loot? Loot, int Seed);
