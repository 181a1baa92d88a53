namespace Pexa.Meta.Models.Prestige;

/// <summary>Whether the next prestige level is open: so many heroes are far enough, of so many that it takes.</summary>
public sealed record PrestigeLevelBlockerModel(bool Unlocked, int CurrentProgress, int TargetProgress);

public sealed record PrestigeLevelRewardModel(pexaDTO.Loot Loot);

public sealed record HeroPrestigeShadersModel(IReadOnlyList<int> UnlockedIds, IReadOnlyList<int> AllIds);
