/*
 * Reads story content from the script rules: dialogues, chapter quests, rewards, looks and costs.
 * Each handler names a script function and a converter, and overrides the arguments where the
 * function needs input. Most queries depend just on the number they are given, while GetDialogs
 * and GetStoryChapterReward also send the player's progress. StoryCommand uses the latter when a
 * chapter is claimed.
 */
using Kestro.Networking;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Story;

namespace Pexa.Meta.Operations;

public static partial class StoryQuery
{
    /// <summary>
    /// The dialogue is found by its id alone. GetDialogs gives the ids that can be passed here.
    /// </summary>
    public sealed record GetDialogInfo(int DialogId) : IQuery<DialogInfo>
    {
        public sealed class Handler : JsQueryHandler<GetDialogInfo, DialogInfo>
        {
            protected override string GetJsFuncName => "getDialogInfo";

            protected override IJsConverter<DialogInfo> GetConverter(JsConverters converters) =>
                converters.DialogInfoConverter;

            protected override object GetJsArgs(GetDialogInfo request) => request.DialogId;
        }
    }

    /// <summary>Returns the ids of the dialogues that should be shown on this occasion.</summary>
    public sealed record GetDialogs(IReadOnlyList<int>? ShownDialogs, pexaDTO.PromoTriggerType Trigger)
        : IQuery<IReadOnlyList<int>>
    {
        /// <summary>
        /// Server time is injected because the script receives the current time as an argument and
        /// so doesn't have to rely on the device clock for it.
        /// </summary>
        public sealed class Handler(IServerTimeProvider serverTime) : JsQueryHandler<GetDialogs, IReadOnlyList<int>>
        {
            protected override string GetJsFuncName => "getDialogs";

            protected override IJsConverter<IReadOnlyList<int>> GetConverter(JsConverters converters) =>
                CommonJsConverters.IntArray;

            /// <summary>
            /// A null list of shown dialogues is sent as an empty one, so the script always gets an
            /// array. The list is copied, which keeps the arguments independent of the caller's
            /// collection. Progress and time are read at the moment of the call, so the same
            /// request can give other ids later.
            /// </summary>
            protected override object GetJsArgs(GetDialogs request) =>
                new GetDialogsParameters(
                    [.. request.ShownDialogs ?? []],
                    request.Trigger,
                    State.State.GetJsProgress(),
                    serverTime.CurrentServerTimeMs()
                );
        }
    }

    /// <summary>
    /// Returns the quests as the rules define them for the chapter. The player's state isn't sent,
    /// so the result can't tell how far the player has got with them.
    /// </summary>
    public sealed record GetStoryChapterQuests(int ChapterNumber) : IQuery<IReadOnlyList<QuestInstanceInfo>>
    {
        public sealed class Handler : JsQueryHandler<GetStoryChapterQuests, IReadOnlyList<QuestInstanceInfo>>
        {
            protected override string GetJsFuncName => "getStoryChapterQuests";

            protected override IJsConverter<IReadOnlyList<QuestInstanceInfo>> GetConverter(JsConverters converters) =>
                converters.QuestInstanceInfoArrayConverter;

            protected override object GetJsArgs(GetStoryChapterQuests request) => request.ChapterNumber;
        }
    }

    /// <summary>Returns the reward that the player would get by claiming a chapter now, and the next random
    /// seed.</summary>
    public sealed record GetStoryChapterReward(int ChapterNumber) : IQuery<RoadmapCombinedRewardsResult>
    {
        public sealed class Handler : JsQueryHandler<GetStoryChapterReward, RoadmapCombinedRewardsResult>
        {
            protected override string GetJsFuncName => "getStoryChapterReward";

            protected override IJsConverter<RoadmapCombinedRewardsResult> GetConverter(JsConverters converters) =>
                converters.CombinedRewardResult;

            /// <summary>
            /// The script function takes a list of chapters, so the single number is wrapped:
            /// chapter 3 is sent as [3]. The seed is only read here. Until a claim stores the next
            /// one, asking again with the same progress and seed sends the same arguments, which is
            /// how a preview can match the later claim.
            /// </summary>
            protected override object GetJsArgs(GetStoryChapterReward request) =>
                new RoadmapCombinedRewardsSettings(
                    State.State.GetJsProgress(),
                    State.State.PlayerProgress.Story.Seed,
                    [request.ChapterNumber]
                );
        }
    }

    /// <summary>
    /// Unlike GetStoryChapterReward, this sends neither progress nor seed, so it describes the
    /// reward for display and must not be used to decide what the player receives.
    /// </summary>
    public sealed record GetStoryChapterVisualReward(int ChapterNumber) : IQuery<IReadOnlyDictionary<int, RewardResult>>
    {
        public sealed class Handler
            : JsQueryHandler<GetStoryChapterVisualReward, IReadOnlyDictionary<int, RewardResult>>
        {
            protected override string GetJsFuncName => "getStoryChapterVisualReward";

            protected override IJsConverter<IReadOnlyDictionary<int, RewardResult>> GetConverter(
                JsConverters converters
            ) => converters.StoryRewardsDictionaryConverter;

            protected override object GetJsArgs(GetStoryChapterVisualReward request) => request.ChapterNumber;
        }
    }

    /// <summary>
    /// Takes the chapter number as its only input, so the settings are the same for players at any
    /// stage of the story.
    /// </summary>
    public sealed record GetStoryChapterVisualSettings(int ChapterNumber) : IQuery<ChapterVisualSettings>
    {
        public sealed class Handler : JsQueryHandler<GetStoryChapterVisualSettings, ChapterVisualSettings>
        {
            protected override string GetJsFuncName => "getStoryChapterVisualSettings";

            protected override IJsConverter<ChapterVisualSettings> GetConverter(JsConverters converters) =>
                converters.ChapterVisualSettingsConverter;

            protected override object GetJsArgs(GetStoryChapterVisualSettings request) => request.ChapterNumber;
        }
    }

    /// <summary>Returns the total number of story points at which each chapter begins.</summary>
    public sealed record GetStoryLvlUpCost : IQuery<IReadOnlyDictionary<int, int>>
    {
        /// <summary>
        /// Sends no arguments of its own and gets the costs of all chapters in one dictionary, so
        /// callers can compare chapters without a query for each.
        /// </summary>
        public sealed class Handler : JsQueryHandler<GetStoryLvlUpCost, IReadOnlyDictionary<int, int>>
        {
            protected override string GetJsFuncName => "getStoryLvlUpCost";

            protected override IJsConverter<IReadOnlyDictionary<int, int>> GetConverter(JsConverters converters) =>
                CommonJsConverters.IntIntDictionary;
        }
    }

    /// <summary>
    /// Gives the upper end of the chapter numbers according to the rules, without looking at the
    /// player's state.
    /// </summary>
    public sealed record GetStoryMaxChapter : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetStoryMaxChapter, int>
        {
            protected override string GetJsFuncName => "getStoryMaxChapter";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;
        }
    }
}
