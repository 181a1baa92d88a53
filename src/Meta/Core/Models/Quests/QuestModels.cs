namespace Pexa.Meta.Models.FandraPass;

public sealed record QuestVisualModel(int ID, LabelWithPlaceholderModel Alias);

/// <summary>How the card of a quest is drawn.</summary>
public sealed record QuestVisualPreset(Gradient? Gradient, bool Pattern, string? Decor, Gradient? BottomGradient);

public sealed record QuestImage(string? HeroImage, string? ItemImage);

public sealed record SeasonalSettings(int Chapters, int QuestsInChapter);

/// <summary>What a player must have done to unlock a season of quests.</summary>
public readonly record struct SeasonLockInfo(int QuestsNeeded, int ChaptersNeeded);
