using pexaDTO;

namespace Pexa.Servers;

/// <summary>Names of the counters for actions in the menus, as the quest tables use them.</summary>
static class Counters
{
    public const string Looks = "looks";
    public const string Rolls = "rolls";
    public const string Purchases = "purchases";
    public const string Ads = "ads";
}

static class Quests
{
    sealed record Dealt(int Id, bool Premium);

    public static bool IsDaily(Quest quest) => quest.Type == Quest.Types.QuestType.DailyQuest;

    public static Quest? Find(Player player, int id) => player.QuestData.Quests.FirstOrDefault(quest => quest.Id == id);

    public static int GoalOf(MetaCall call, Quest quest) =>
        call.Rules.Call<int>("getQuestCondition", new { id = quest.Id });

    public static bool IsInCurrentChapter(MetaCall call, Quest quest) =>
        call
            .Rules.Call<Dealt[]>("getStoryChapterQuests", call.Player.PlayerProgress.Story.Level)
            .Any(task => task.Id == quest.Id);

    /// <summary>Pays the rewards that are left from the last day, and deals new daily quests, if a new day has
    /// begun.</summary>
    /// <param name="leftOver">The order with the rewards that the player has earned and not claimed, if any.</param>
    /// <returns>Whether a new day has begun.</returns>
    public static bool StartDay(MetaCall call, out quibDTO.Order? leftOver)
    {
        leftOver = null;
        var notes = call.Notes;
        if (notes.QuestDay == call.Calendar.Day)
            return false;
        leftOver = PayUnclaimed(call);
        notes.QuestDay = call.Calendar.Day;
        notes.PaidQuestDeals = 0;
        Deal(call, 0);
        return true;
    }

    static quibDTO.Order? PayUnclaimed(MetaCall call)
    {
        var quests = call
            .Player.QuestData.Quests.Where(quest => IsDaily(quest) && !quest.Done)
            .Select(quest => new
            {
                id = quest.Id,
                progress = quest.Progress,
                premium = quest.Premium,
            });
        return call.Rules.Find<Loot>("unclaimedQuestLoot", quests) is { } loot
            ? Orders.Create(call, AssetsChangeReason.QuestReward, loot)
            : null;
    }

    /// <summary>Replaces the daily quests by another set for the same day.</summary>
    /// <param name="deal">Index of the set within the day.</param>
    public static void Deal(MetaCall call, int deal)
    {
        call.Notes.QuestDeal = deal;
        var quests = call.Player.QuestData.Quests;
        quests.RemoveAll(IsDaily);
        var games = call.Player.BattleData.NumberOfGames;
        foreach (
            var dealt in call.Rules.Call<Dealt[]>(
                "dealQuests",
                new
                {
                    day = call.Calendar.Day,
                    deal,
                    games,
                }
            )
        )
            quests.Add(
                new Quest
                {
                    Id = dealt.Id,
                    Type = Quest.Types.QuestType.DailyQuest,
                    Premium = dealt.Premium,
                    Active = true,
                }
            );
    }

    public static void Advance(MetaCall call, IReadOnlyDictionary<string, int> counters)
    {
        var player = call.Player;
        var open = player.QuestData.Quests.Where(quest => !quest.Done).ToArray();
        var request = new
        {
            quests = open.Select(quest => new
            {
                id = quest.Id,
                progress = quest.Progress,
                premium = quest.Premium,
            }),
            counters,
            chapter = player.PlayerProgress.Story.Level,
            passLevel = player.FandraPassSeason.Level,
            playerProgress = call.Progress,
        };
        foreach (var (quest, progress) in open.Zip(call.Rules.Call<int[]>("questProgress", request)))
            quest.Progress = progress;
    }
}
