/*
 * Answers questions about the levels, costs and ranks of the roadmap by calling functions of the
 * JS rules; nothing here changes state. Handlers that need arguments derive from JsQueryHandler,
 * which also gives them the player's state, while the cost and the maximum level are read straight
 * through IJsExecutor. The level and rank queries use the player's own style points when the
 * caller gives none, but they mark this differently: 0 for the level, null for the rank.
 */
using Pexa.Meta.Models.Roadmap;

namespace Pexa.Meta.Operations;

public static partial class RoadmapQuery
{
    /// <summary>
    /// Leaves StylePoints at its default of 0, which makes GetRoadmapLevel use the player's own
    /// points.
    /// </summary>
    public sealed record GetCurrentRoadmapLevel : IQuery<int>
    {
        public sealed class Handler(IMediator mediator) : QueryHandler<GetCurrentRoadmapLevel, int>
        {
            public override int Handle(GetCurrentRoadmapLevel request) => mediator.Dispatch(new GetRoadmapLevel());
        }
    }

    /// <param name="StylePoints">The points for which the level is returned; 0 for the points of the player.</param>
    public sealed record GetRoadmapLevel(int StylePoints = 0) : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetRoadmapLevel, int>
        {
            protected override string GetJsFuncName => "getOrtellPathLevel";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;

            /// <summary>
            /// Because 0 means "not given", the level at 0 points can't be asked for: if the player
            /// has 500 points, a request with 0 returns the level for 500.
            /// </summary>
            protected override object GetJsArgs(GetRoadmapLevel request) =>
                request.StylePoints != 0 ? request.StylePoints : State.State.PlayerProgress.StylePoints;
        }
    }

    /// <summary>Returns the last level that the roadmap shows.</summary>
    public sealed record GetMaxVisibleLevel(int CurrentLevel) : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetMaxVisibleLevel, int>
        {
            protected override string GetJsFuncName => "getMaxVisibleLvl";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;

            /// <summary>
            /// The caller supplies the current level, since this handler doesn't read it from the
            /// player's state.
            /// </summary>
            protected override object GetJsArgs(GetMaxVisibleLevel request) => request.CurrentLevel;
        }
    }

    /// <summary>Returns the total number of style points at which each level is reached.</summary>
    public sealed record GetRoadmapLevelUpCost : IQuery<IReadOnlyDictionary<int, int>>
    {
        public sealed class Handler(IJsExecutor rules)
            : QueryHandler<GetRoadmapLevelUpCost, IReadOnlyDictionary<int, int>>
        {
            /// <summary>
            /// The values are running totals, not the price of a single step. If two neighbouring
            /// levels have 100 and 250, the step between them takes 150 points.
            /// </summary>
            public override IReadOnlyDictionary<int, int> Handle(GetRoadmapLevelUpCost request) =>
                rules.CallFunction("getOrtellPathLvlUpCost", CommonJsConverters.IntIntDictionary);
        }
    }

    public sealed record GetRoadmapMaxLevel : IQuery<int>
    {
        public sealed class Handler(IJsExecutor rules) : QueryHandler<GetRoadmapMaxLevel, int>
        {
            /// <summary>
            /// Called without arguments, so the answer does not depend on the player's progress.
            /// </summary>
            public override int Handle(GetRoadmapMaxLevel request) =>
                rules.CallFunction("getOrtellPathMaxLvl", CommonJsConverters.Int);
        }
    }

    /// <summary>Returns the ranks by their level.</summary>
    public sealed record GetRoadmapMilestones : IQuery<IReadOnlyDictionary<int, RoadmapMilestoneModel>>
    {
        public sealed class Handler
            : JsQueryHandler<GetRoadmapMilestones, IReadOnlyDictionary<int, RoadmapMilestoneModel>>
        {
            /// <summary>
            /// The request holds no data to pass on, so GetJsArgs is not overridden here.
            /// </summary>
            protected override string GetJsFuncName => "getOrtellPathMilestonesVisual";

            protected override IJsConverter<IReadOnlyDictionary<int, RoadmapMilestoneModel>> GetConverter(
                JsConverters converters
            ) => converters.RoadmapMilestonesVisualConverter;
        }
    }

    /// <param name="StylePoints">The points for which the rank is returned; null for the points of the player.</param>
    public sealed record GetRoadmapRankInfo(int? StylePoints = null) : IQuery<RoadmapRankInfo>
    {
        public sealed class Handler : JsQueryHandler<GetRoadmapRankInfo, RoadmapRankInfo>
        {
            protected override string GetJsFuncName => "getOrtellPathRankInfo";

            protected override IJsConverter<RoadmapRankInfo> GetConverter(JsConverters converters) =>
                converters.RoadmapRankInfoJsConverter;

            /// <summary>
            /// Only null falls back to the player's points. Unlike in GetRoadmapLevel, 0 is a real
            /// value here: if the player has 500 points, a request with 0 returns the rank for 0.
            /// </summary>
            protected override object GetJsArgs(GetRoadmapRankInfo request) =>
                request.StylePoints ?? State.State.PlayerProgress.StylePoints;
        }
    }
}
