using Pexa.Meta.State;

namespace Pexa.Meta.Models.Story;

/// <summary>A quest of a chapter, in the form that the rule scripts read.</summary>
public sealed record QuestInstanceInfo(
    int Id,
    int Progress,
    QuestType QuestType,
    int? SeasonId,
    bool IsPremium,
    bool IsActive
);

/// <summary>The quests of a chapter, as they are stored in the player's state.</summary>
public sealed record StoryChapterQuests(IReadOnlyList<Quest> Quests);
