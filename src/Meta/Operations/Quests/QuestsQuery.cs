/*
 * Reads quest rewards, conditions, texts and visuals from script functions. Each handler names the
 * function and a converter and shapes the arguments, and JsQueryHandler makes the call. The reward
 * queries do more: they add player state and server time, and share IsPremium. GetQuestReward
 * works out what a claim gives, and its result carries the seed that QuestsCommand stores
 * afterwards. GetQuestCondition gives the threshold that decides whether a quest can be claimed in
 * bulk.
 */
using Kestro.Networking;
using Pexa.Meta.Models;
using Pexa.Meta.Models.FandraPass;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Operations;

public static class QuestsQuery
{
    /// <summary>Returns the reward that the player would get by claiming a quest now, and the next random
    /// seed.</summary>
    public sealed record GetQuestReward(int QuestID) : IQuery<RewardResult?>
    {
        public sealed class Handler(IMediator mediator, IServerTimeProvider serverTime)
            : JsQueryHandler<GetQuestReward, RewardResult?>
        {
            protected override string GetJsFuncName => "getQuestReward";

            /// <summary>
            /// The result may be null, which callers have to handle; ClaimReward throws in that
            /// case.
            /// </summary>
            protected override IJsConverter<RewardResult?> GetConverter(JsConverters converters) =>
                converters.RewardConverter;

            protected override object GetJsArgs(GetQuestReward request)
            {
                var player = State.State;
                // Loads the quests of the player's current story chapter, since these can carry a
                // season of their own.
                var chapter = mediator.Dispatch(
                    new StoryQuery.GetStoryChapterQuests(player.PlayerProgress.Story.Level)
                );
                // A chapter quest uses its own season. If the quest isn't in the chapter, or has
                // no season there, the player's current pass season applies. A chapter quest with
                // season 3 gives 3 even while the pass is in season 4.
                var season =
                    chapter.FirstOrDefault(quest => quest.Id == request.QuestID)?.SeasonId
                    ?? player.FandraPassSeason.Id;
                // The reward depends on the seed and the time as well as on the quest, so two
                // calls can give different results. A claim must use the loot and the new seed
                // from one and the same call.
                return new QuestRewardSettings(
                    request.QuestID,
                    IsPremium(player, request.QuestID),
                    season,
                    player.GetJsProgress(),
                    player.QuestData.Seed,
                    serverTime.CurrentServerTimeMs()
                );
            }
        }
    }

    /// <summary>Returns the reward that the card of a quest shows.</summary>
    public sealed record GetQuestVisualReward(int QuestID) : IQuery<RewardResult?>
    {
        /// <summary>
        /// Needs neither season, progress nor seed, so what it returns is for display. The loot
        /// that is given comes from GetQuestReward.
        /// </summary>
        public sealed class Handler(IServerTimeProvider serverTime)
            : JsQueryHandler<GetQuestVisualReward, RewardResult?>
        {
            protected override string GetJsFuncName => "getQuestVisualReward";

            protected override IJsConverter<RewardResult?> GetConverter(JsConverters converters) =>
                converters.RewardConverter;

            /// <summary>
            /// Server time is used here as in GetQuestReward, so both judge time-dependent rewards
            /// by the same clock.
            /// </summary>
            protected override object GetJsArgs(GetQuestVisualReward request) =>
                new QuestVisualRewardSettings(
                    request.QuestID,
                    IsPremium(State.State, request.QuestID),
                    serverTime.CurrentServerTimeMs()
                );
        }
    }

    /// <summary>Returns the progress at which a quest is completed.</summary>
    public sealed record GetQuestCondition(int Id) : IQuery<int>
    {
        /// <summary>
        /// The result is an inclusive threshold: ClaimAllQuestRewards treats progress equal to it
        /// as completed.
        /// </summary>
        public sealed class Handler : JsQueryHandler<GetQuestCondition, int>
        {
            protected override string GetJsFuncName => "getQuestCondition";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;

            /// <summary>
            /// This function expects the id inside a settings object, while getQuestById and
            /// getQuestImage take the bare number.
            /// </summary>
            protected override object GetJsArgs(GetQuestCondition request) => new QuestInfoSettings(request.Id);
        }
    }

    /// <summary>
    /// Returns a label with placeholders instead of finished text, so the caller still has to fill
    /// it in.
    /// </summary>
    public sealed record GetQuestDescription(int ID) : IQuery<LabelWithPlaceholderModel>
    {
        public sealed class Handler : JsQueryHandler<GetQuestDescription, LabelWithPlaceholderModel>
        {
            protected override string GetJsFuncName => "getQuestDescription";

            protected override IJsConverter<LabelWithPlaceholderModel> GetConverter(JsConverters converters) =>
                converters.LabelWithPlaceholderConverter;

            protected override object GetJsArgs(GetQuestDescription request) => new QuestInfoSettings(request.ID);
        }
    }

    /// <summary>
    /// Returns the display model of a quest from the script's definitions. The player's progress
    /// isn't passed in, so it has to be read from the state.
    /// </summary>
    public sealed record GetQuestById(int ID) : IQuery<QuestVisualModel>
    {
        public sealed class Handler : JsQueryHandler<GetQuestById, QuestVisualModel>
        {
            protected override string GetJsFuncName => "getQuestById";

            protected override IJsConverter<QuestVisualModel> GetConverter(JsConverters converters) =>
                converters.QuestConverter;

            protected override object GetJsArgs(GetQuestById request) => request.ID;
        }
    }

    public sealed record GetQuestImage(int QuestId) : IQuery<QuestImage>
    {
        public sealed class Handler : JsQueryHandler<GetQuestImage, QuestImage>
        {
            protected override string GetJsFuncName => "getQuestImage";

            protected override IJsConverter<QuestImage> GetConverter(JsConverters converters) =>
                converters.QuestImageConverter;

            protected override object GetJsArgs(GetQuestImage request) => request.QuestId;
        }
    }

    /// <summary>
    /// Returns the look shared by quests of one type; it depends on the type and not on a single
    /// quest.
    /// </summary>
    public sealed record GetQuestVisualPreset(QuestType Type) : IQuery<QuestVisualPreset>
    {
        public sealed class Handler : JsQueryHandler<GetQuestVisualPreset, QuestVisualPreset>
        {
            protected override string GetJsFuncName => "getQuestVisualPreset";

            protected override IJsConverter<QuestVisualPreset> GetConverter(JsConverters converters) =>
                converters.QuestVisualPresetConverter;

            protected override object GetJsArgs(GetQuestVisualPreset request) => request.Type;
        }
    }

    /// <summary>Returns the ids of all quests.</summary>
    public sealed record GetGetAllQuestsIdRewards : IQuery<IEnumerable<int>>
    {
        public sealed class Handler : JsQueryHandler<GetGetAllQuestsIdRewards, IEnumerable<int>>
        {
            protected override string GetJsFuncName => "getAllQuestsId";

            protected override IJsConverter<IEnumerable<int>> GetConverter(JsConverters converters) =>
                CommonJsConverters.IntArray;
        }
    }

    /// <summary>Returns the screen on which the player can make progress in a quest; null if there is none.</summary>
    public sealed record GetGameModuleForQuest(int QuestId) : IQuery<ModuleName?>
    {
        public sealed class Handler : JsQueryHandler<GetGameModuleForQuest, ModuleName?>
        {
            protected override string GetJsFuncName => "getGameModuleForQuest";

            /// <summary>
            /// A missing number stays null through the nullable cast, which is how a quest without
            /// a screen is reported. The cast doesn't check the range, so a number that ModuleName
            /// doesn't define would pass through as an unnamed value.
            /// </summary>
            protected override IJsConverter<ModuleName?> GetConverter(JsConverters converters) =>
                new JsConverter<ModuleName?>(module => (ModuleName?)module.AsIntegerOrNull());

            protected override object GetJsArgs(GetGameModuleForQuest request) =>
                new QuestInfoSettings(request.QuestId);
        }
    }

    /// <summary>
    /// HasQuest comes first, so that GetQuest is called just for quests the player has. A quest
    /// that the player lacks counts as not premium, which lets rewards be queried for it too.
    /// </summary>
    static bool IsPremium(Player player, int id) =>
        player.QuestData.HasQuest(id) && player.QuestData.GetQuest(id).Premium;
}

/// <summary>
/// Argument of getQuestReward. The quest id, season id and seed are all ints and are passed by
/// position, so a swapped order would compile and give wrong rewards. The time is in milliseconds.
/// </summary>
[JsArgument]
public readonly record struct QuestRewardSettings(
    int questID,
    bool isPremium,
    int seasonID,
    JsProgress playerProgress,
    int seed,
    long serverTime
);
