namespace Pexa.Meta.Models.Arcade;

/// <summary>The level that the arcade mode plays at present.</summary>
public sealed record ArcadeQueueInfo(
    string Level,
    string Title,
    string BaseTitle,
    string Description,
    string BaseDescription,
    int MaxPlayers,
    int? LoseStreakNeededForBots
);
