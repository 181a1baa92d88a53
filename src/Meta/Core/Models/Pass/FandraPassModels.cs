namespace Pexa.Meta.Models.FandraPass;

/// <summary>The look of a season, and what its purchase window promises.</summary>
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

/// <summary>Both tracks, by level.</summary>
public sealed record FandraPassRewards(
    IReadOnlyDictionary<int, RewardResult> FreeRewards,
    IReadOnlyDictionary<int, RewardResult> PaidRewards
);

/// <summary>The box that comes again and again after the last level.</summary>
public sealed record FandraPassInfiniteRewardSettings(int RewardsPerDay, Schedule Schedule, int PointsNeeded);

/// <param name="Loot">Null while no box is due; the seed is then 0.</param>
public sealed record GetFandraPassInfiniteRewardResult(pexaDTO.Loot? Loot, int Seed);
