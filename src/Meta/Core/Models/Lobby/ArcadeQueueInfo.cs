namespace Pexa.Meta.Models.Arcade;

/// <summary>What the arcade plays at present.</summary>
public sealed record ArcadeQueueInfo(
    string Level,
    string Title,
    string BaseTitle,
    string Description,
    string BaseDescription,
    int MaxPlayers,
    int? LoseStreakNeededForBots
);
