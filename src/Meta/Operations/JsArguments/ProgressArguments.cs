namespace Pexa.Meta.Operations;

/// <param name="id">The id of the season.</param>
[JsArgument]
public readonly record struct FandraPassRewardsSettings(
    int id,
    int startLevel,
    int endLevel,
    long seed,
    JsProgress playerProgress
);

[JsArgument]
public readonly record struct RewardRange(int startLevel, int endLevel, long seed, JsProgress playerProgress);

[JsArgument]
public readonly record struct QuestInfoSettings(int id);

[JsArgument]
public readonly record struct QuestVisualRewardSettings(int questID, bool isPremium, long serverTime);

[JsArgument]
public readonly record struct GetDialogsParameters(
    int[] shownDialogs,
    pexaDTO.PromoTriggerType trigger,
    JsProgress playerProgress,
    long serverCurrentTime
);

/// <param name="place">The number of the reason for which the loot is given.</param>
[JsArgument]
public readonly record struct ConvertedLootSettings(pexaDTO.Loot loot, JsProgress playerProgress, int place);
