namespace Pexa.Meta.Models.Roadmap;

public sealed record RoadmapRankInfo(string Icon, string Alias);

/// <summary>The look of the step to the next rank.</summary>
public sealed record RoadmapMilestoneModel(string? RewardImage, string Background, Gradient? LightningGradient);
