namespace Pexa.Meta.Models.Roadmap;

public sealed record RoadmapRankInfo(string Icon, string Alias);

/// <summary>How the step to the next rank looks.</summary>
public sealed record RoadmapMilestoneModel(string? RewardImage, string Background, Gradient? LightningGradient);
