/*
 * Answers which rewards the roadmap has, what they contain and which can be claimed. The range and
 * combined queries name a function of the JS rules, a converter and the arguments, and leave the
 * call to JsQueryHandler. The lookup of one level goes from GetRoadmapRewardDataByLevel through
 * the cached GetRoadmapRewardVisualById to the visual range. GetUnclaimedRewardIndexes joins the
 * visual range with the reached level and the claim history, and its levels can be passed to
 * GetRoadmapCombinedRewards.
 */
using Kestro.Networking;
using Pexa.Meta.Models.Loot;
using RewardsByLevel = System.Collections.Generic.IReadOnlyDictionary<int, Pexa.Meta.Models.Loot.RewardResult>;

namespace Pexa.Meta.Operations;

public static partial class RoadmapQuery
{
    public sealed record GetRewardsForLevelRange(int Start, int End) : IQuery<RewardsByLevel>
    {
        /// <summary>
        /// Starts at level 0, so an end of 5 asks for the range 0 to 5.
        /// </summary>
        public GetRewardsForLevelRange(int end)
            : this(0, end) { }

        public sealed class Handler(IServerTimeProvider serverTime)
            : JsQueryHandler<GetRewardsForLevelRange, RewardsByLevel>
        {
            protected override string GetJsFuncName => "getOrtellPathRewardsForLvlRange";

            protected override IJsConverter<RewardsByLevel> GetConverter(JsConverters converters) =>
                converters.RewardsConvertor;

            /// <summary>
            /// Server time and the player's progress go into the call, so the same range can give
            /// other rewards later or for another player. The visual range sends only the two
            /// levels.
            /// </summary>
            protected override object GetJsArgs(GetRewardsForLevelRange request) =>
                new RewardRange(
                    request.Start,
                    request.End,
                    serverTime.CurrentServerTimeMs(),
                    State.State.GetJsProgress()
                );
        }
    }

    /// <summary>Returns the rewards that the roadmap shows. They are the same for all players.</summary>
    public sealed record GetRoadmapRewardVisualRange(int Start, int End) : IQuery<RewardsByLevel>
    {
        public GetRoadmapRewardVisualRange(int end)
            : this(0, end) { }

        public sealed class Handler : JsQueryHandler<GetRoadmapRewardVisualRange, RewardsByLevel>
        {
            protected override string GetJsFuncName => "getOrtellPathVisualRewardsForLvlRange";

            protected override IJsConverter<RewardsByLevel> GetConverter(JsConverters converters) =>
                converters.RewardsConvertor;

            protected override object GetJsArgs(GetRoadmapRewardVisualRange request) =>
                new OrtellPathVisualRewardsSettings(request.Start, request.End);
        }
    }

    /// <summary>
    /// Can be cached by level, because the visual range behind it depends on the level numbers and
    /// on no player state. Value hands the level to the cache as the id.
    /// </summary>
    public sealed record GetRoadmapRewardVisualById(int Index) : ICachedIdQuery<RewardResult, int>
    {
        public int Value => Index;

        public sealed class Handler(IMediator mediator)
            : CachedIdQueryHandler<GetRoadmapRewardVisualById, int, RewardResult>
        {
            /// <summary>
            /// Start and end are the same level: index 7 asks for 7 to 7, which relies on the end
            /// being inclusive. An empty answer becomes null and then an exception, so callers get
            /// a reward or an error.
            /// </summary>
            protected override RewardResult OnHandle(GetRoadmapRewardVisualById request) =>
                mediator.Dispatch(new GetRoadmapRewardVisualRange(request.Index, request.Index)).Values.FirstOrDefault()
                ?? throw new InvalidOperationException($"The roadmap has no reward at level {request.Index}.");
        }
    }

    /// <summary>Returns the reward that is shown for a level.</summary>
    public sealed record GetRoadmapRewardDataByLevel(int Level) : IQuery<RewardData?>
    {
        public sealed class Handler(IRewardDataFactory rewards, IMediator mediator)
            : QueryHandler<GetRoadmapRewardDataByLevel, RewardData?>
        {
            /// <summary>
            /// The factory can make several data items from one reward; the first is returned, or
            /// null if there are none. A level without a reward does not give null: the nested
            /// query throws.
            /// </summary>
            public override RewardData? Handle(GetRoadmapRewardDataByLevel request) =>
                rewards.Create(mediator.Dispatch(new GetRoadmapRewardVisualById(request.Level))).FirstOrDefault();
        }
    }

    /// <summary>Returns the rewards of these levels, combined to one loot.</summary>
    public sealed record GetRoadmapCombinedRewards(int[] Levels) : IQuery<RoadmapCombinedRewardsResult>
    {
        public sealed class Handler : JsQueryHandler<GetRoadmapCombinedRewards, RoadmapCombinedRewardsResult>
        {
            protected override string GetJsFuncName => "getOrtellPathCombinedRewards";

            protected override IJsConverter<RoadmapCombinedRewardsResult> GetConverter(JsConverters converters) =>
                converters.CombinedRewardResult;

            /// <summary>
            /// Progress and seed come from the player's state and only the levels from the request.
            /// Until a claim changes the seed or the progress, asking again for the same levels
            /// sends the same arguments.
            /// </summary>
            protected override object GetJsArgs(GetRoadmapCombinedRewards request) =>
                new RoadmapCombinedRewardsSettings(
                    State.State.GetJsProgress(),
                    State.State.OrtellPathRewardHistory.Seed,
                    request.Levels
                );
        }
    }

    /// <summary>Returns the levels whose rewards can be claimed. Whether they have been claimed is checked when the
    /// result is enumerated.</summary>
    public sealed record GetUnclaimedRewardIndexes : IQuery<IEnumerable<int>>
    {
        public sealed class Handler(IMediator mediator, IReadOnlyStateContainer<Player> state)
            : QueryHandler<GetUnclaimedRewardIndexes, IEnumerable<int>>
        {
            public override IEnumerable<int> Handle(GetUnclaimedRewardIndexes request)
            {
                var reached = mediator.Dispatch(new GetRoadmapLevel());
                // At level 0 nothing can be claimed, so the rewards are not requested.
                if (reached == 0)
                    return [];
                var levels = mediator.Dispatch(new GetRoadmapRewardVisualRange(reached)).Keys;
                // The keys are the levels that have a reward. The reached level is fixed when the
                // query is handled, while claims are checked during enumeration, so a caller that
                // goes on to claim should copy the result first. With 5 reached, keys 2, 4 and 5,
                // and 4 claimed, the result is 2 and 5.
                return levels.Where(level => level <= reached && !state.State.IsRoadmapRewardClaimed(level));
            }
        }
    }
}

[JsArgument]
public readonly record struct OrtellPathVisualRewardsSettings(int startLevel, int endLevel);

[JsArgument]
public readonly record struct RoadmapCombinedRewardsSettings(
    JsProgress playerProgress,
    int seed,
    int[] levels,
    bool getFullResult = false
);
