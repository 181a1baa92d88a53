using Pexa.Meta.State;

namespace Pexa.Meta.Models.Story;

/// <summary>A quest of a chapter as the rules see it.</summary>
public sealed record QuestInstanceInfo(
    int Id,
    int Progress,
    QuestType QuestType,
    int? SeasonId,
    bool IsPremium,
    bool IsActive
);

/// <summary>The quests of a chapter as the player's state holds them.</summary>
public sealed record StoryChapterQuests(IReadOnlyList<Quest> Quests);
