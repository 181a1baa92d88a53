namespace Pexa.Meta.Models.Prestige;

/// <summary>Whether the next prestige level is unlocked.</summary>
/// <param name="CurrentProgress">Number of heroes who have reached the level that is needed.</param>
/// <param name="TargetProgress">Number of heroes who have to reach it.</param>
public sealed record PrestigeLevelBlockerModel(bool Unlocked, int CurrentProgress, int TargetProgress);

public sealed record PrestigeLevelRewardModel(pexaDTO.Loot Loot);

public sealed record HeroPrestigeShadersModel(IReadOnlyList<int> UnlockedIds, IReadOnlyList<int> AllIds);
