/*
 * Answers questions about hero prestige: whether a level is unlocked, what it costs and gives, and
 * which shaders belong to it. Most handlers name a script function, a converter for its result
 * and, where needed, the arguments, and leave the call to JsQueryHandler. The others are plain C#
 * that builds on these queries through the mediator or maps numbers directly. The unlock check
 * starts at GetPrestigeLevelBlocker, which both IsPrestigeFeatureUnlocked and the lock tooltip
 * depend on.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.Prestige;

namespace Pexa.Meta.Operations;

public static partial class PrestigeQuery
{
    /// <summary>
    /// Argument of isPrestigeLevelUnlocked: the level in question and the progress it is judged by.
    /// </summary>
    [JsArgument]
    public readonly record struct PrestigeUnlockSettings(int level, JsProgress playerProgress);

    /// <summary>
    /// Argument of getPrestigeLevelUpReward. Both values are ints, so swapping them would still
    /// compile.
    /// </summary>
    [JsArgument]
    public readonly record struct PrestigeLevelUpSettings(int level, int heroId);

    /// <summary>
    /// Argument of getPrestigeLockTooltip. The two counts are copied from the blocker of the same
    /// level.
    /// </summary>
    [JsArgument]
    public readonly record struct PrestigeLockTooltipSettings(
        int level,
        int numberOfHeroesAlready,
        int numberOfHeroesNeeded
    );

    public sealed record IsPrestigeFeatureUnlocked : IQuery<bool>
    {
        public sealed class Handler(IMediator mediator) : QueryHandler<IsPrestigeFeatureUnlocked, bool>
        {
            /// <summary>
            /// The feature counts as unlocked when prestige level 0 is, so there is no separate
            /// switch for it.
            /// </summary>
            public override bool Handle(IsPrestigeFeatureUnlocked request) =>
                mediator.Dispatch(new GetPrestigeLevelBlocker(0)).Unlocked;
        }
    }

    /// <summary>
    /// Tells whether a prestige level is unlocked, and how far the player is on the way to it as
    /// current and target progress.
    /// </summary>
    public sealed record GetPrestigeLevelBlocker(int PrestigeLevel) : IQuery<PrestigeLevelBlockerModel>
    {
        public sealed class Handler : JsQueryHandler<GetPrestigeLevelBlocker, PrestigeLevelBlockerModel>
        {
            protected override string GetJsFuncName => "isPrestigeLevelUnlocked";

            protected override IJsConverter<PrestigeLevelBlockerModel> GetConverter(JsConverters converters) =>
                converters.PrestigeLevelBlockerConverter;

            /// <summary>
            /// The progress is taken from the state at the time of the query, so an answer
            /// shouldn't be kept after the player has progressed.
            /// </summary>
            protected override object GetJsArgs(GetPrestigeLevelBlocker request) =>
                new PrestigeUnlockSettings(request.PrestigeLevel, GetJsPlayerProgress(State.State));
        }
    }

    public sealed record GetPrestigeLockTooltip(int Level) : IQuery<LabelWithPlaceholderModel>
    {
        public sealed class Handler(IMediator mediator)
            : JsQueryHandler<GetPrestigeLockTooltip, LabelWithPlaceholderModel>
        {
            protected override string GetJsFuncName => "getPrestigeLockTooltip";

            protected override IJsConverter<LabelWithPlaceholderModel> GetConverter(JsConverters converters) =>
                converters.LabelWithPlaceholderConverter;

            protected override object GetJsArgs(GetPrestigeLockTooltip request)
            {
                // The tooltip function receives the counts ready-made, so the blocker has to be
                // queried first. For level 3 with a progress of 2 out of 5, the arguments become
                // 3, 2 and 5.
                var blocker = mediator.Dispatch(new GetPrestigeLevelBlocker(request.Level));
                return new PrestigeLockTooltipSettings(request.Level, blocker.CurrentProgress, blocker.TargetProgress);
            }
        }
    }

    public sealed record GetPrestigeMaxLevel : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetPrestigeMaxLevel, int>
        {
            protected override string GetJsFuncName => "getPrestigeMaxLvl";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;
        }
    }

    /// <summary>
    /// Returns the price of going up from the given level. Callers pass the level the hero has now,
    /// not the one it will reach.
    /// </summary>
    public sealed record GetPrestigeLvlUpCost(int CurrentPrestigeLevel) : IQuery<IReadOnlyList<pexaDTO.Currency>>
    {
        public sealed class Handler : JsQueryHandler<GetPrestigeLvlUpCost, IReadOnlyList<pexaDTO.Currency>>
        {
            protected override string GetJsFuncName => "getPrestigeLvlUpCost";

            protected override IJsConverter<IReadOnlyList<pexaDTO.Currency>> GetConverter(JsConverters converters) =>
                converters.CurrencyArray;

            /// <summary>
            /// This function takes the bare number, with no settings struct around it.
            /// </summary>
            protected override object GetJsArgs(GetPrestigeLvlUpCost request) => request.CurrentPrestigeLevel;
        }
    }

    /// <summary>
    /// Returns the reward for going up from the given level. As with the cost, the level is the one
    /// before the step. The hero's id is passed too, so the script can tell heroes apart.
    /// </summary>
    public sealed record GetPrestigeLevelUpReward(int CurrentPrestigeLevel, int HeroId)
        : IQuery<PrestigeLevelRewardModel>
    {
        public sealed class Handler : JsQueryHandler<GetPrestigeLevelUpReward, PrestigeLevelRewardModel>
        {
            protected override string GetJsFuncName => "getPrestigeLevelUpReward";

            protected override IJsConverter<PrestigeLevelRewardModel> GetConverter(JsConverters converters) =>
                converters.PrestigeLevelRewardConverter;

            protected override object GetJsArgs(GetPrestigeLevelUpReward request) =>
                new PrestigeLevelUpSettings(request.CurrentPrestigeLevel, request.HeroId);
        }
    }

    /// <summary>Returns the ids of a hero's shaders. Each prestige level unlocks the shader with the same
    /// number.</summary>
    public sealed record GetHeroPrestigeShaderIds(int HeroId) : IQuery<HeroPrestigeShadersModel>
    {
        public sealed class Handler(IMediator mediator)
            : QueryHandler<GetHeroPrestigeShaderIds, HeroPrestigeShadersModel>
        {
            public override HeroPrestigeShadersModel Handle(GetHeroPrestigeShaderIds request)
            {
                // Shader ids run from 1 to the maximum level without gaps; level 0 has no shader
                // in this list.
                var all = Enumerable.Range(1, mediator.Dispatch(new GetPrestigeMaxLevel())).ToList();
                var reached = mediator.Dispatch(new HeroQuery.GetHeroUnitById(request.HeroId)).Prestige;
                // The first ids are the reached ones because the list is in ascending order. With
                // a maximum of 5 and a prestige of 2, the model gets 1, 2 and then 1 to 5. A
                // prestige of 0 gives an empty first list, and one above the maximum gives the
                // full list.
                return new HeroPrestigeShadersModel([.. all.Take(reached)], all);
            }
        }
    }

    /// <summary>
    /// Returns the prestige level that unlocks a shader. Id and level are the same number, and the
    /// id isn't checked against the maximum level.
    /// </summary>
    public sealed record GetPrestigeShaderIdLevel(int Id) : IQuery<int>
    {
        public sealed class Handler : QueryHandler<GetPrestigeShaderIdLevel, int>
        {
            public override int Handle(GetPrestigeShaderIdLevel request) => request.Id;
        }
    }

    /// <summary>
    /// The reverse of GetPrestigeShaderIdLevel. Should the numbering ever change, both queries,
    /// GetHeroPrestigeShaderIds and the shader id set in LevelUpHeroPrestige have to change
    /// together.
    /// </summary>
    public sealed record GetShaderByPrestigeLevel(int PrestigeLevel) : IQuery<int>
    {
        public sealed class Handler : QueryHandler<GetShaderByPrestigeLevel, int>
        {
            public override int Handle(GetShaderByPrestigeLevel request) => request.PrestigeLevel;
        }
    }
}
