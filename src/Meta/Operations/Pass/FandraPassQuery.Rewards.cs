/*
 * Works out which rewards the player's pass season offers, which can still be claimed, and what a
 * claim yields. The script-backed queries name a function and a converter, and mostly take their
 * arguments from the player's state. The unclaimed levels and the daily limit are worked out in C#
 * instead, on top of other queries here. The combined and the endless rewards are computed from
 * the season's seed, and their results bring the seed that the claiming command then applies to
 * the season.
 */
using Kestro.Networking;
using Pexa.Meta.Models.FandraPass;
using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.Operations;

public static partial class FandraPassQuery
{
    public sealed record GetAllRewards : IQuery<FandraPassRewards>
    {
        public sealed class Handler(IMediator mediator, IServerTimeProvider serverTime)
            : JsQueryHandler<GetAllRewards, FandraPassRewards>
        {
            protected override string GetJsFuncName => "getFandraPassRewardsForLvlRange";

            protected override IJsConverter<FandraPassRewards> GetConverter(JsConverters converters) =>
                converters.FandraPassRewardsConvertor;

            protected override object GetJsArgs(GetAllRewards request)
            {
                // The range runs from level 0 to the season's last level, whatever level the
                // player has reached. Callers filter the result themselves, as
                // GetAllUnclaimedRewardIds does.
                var lastLevel = mediator.Dispatch(new GetFandraPassMaxLevel());
                return new FandraPassRewardsSettings(
                    State.State.FandraPassSeason.Id,
                    0,
                    lastLevel,
                    serverTime.CurrentServerTimeMs(),
                    State.State.GetJsProgress()
                );
            }
        }
    }

    /// <summary>Returns the levels whose rewards can be claimed, starting with those of the free track. The state is
    /// read again each time the result is enumerated.</summary>
    public sealed record GetAllUnclaimedRewardIds(GetAllUnclaimedRewardIds.UnclaimedRewardType RewardType)
        : IQuery<IEnumerable<int>>
    {
        /// <summary>
        /// With Both, the same number can appear twice, once for each track, and the result doesn't
        /// tell the tracks apart. A caller that needs to know asks for Free and Paid separately, as
        /// ClaimReward does.
        /// </summary>
        public enum UnclaimedRewardType
        {
            Free,
            Paid,
            Both,
        }

        public sealed class Handler(IReadOnlyStateContainer<Player> state, IMediator mediator)
            : QueryHandler<GetAllUnclaimedRewardIds, IEnumerable<int>>
        {
            /// <summary>
            /// This is an iterator, so nothing runs before the result is enumerated, not even the
            /// query for the rewards. A caller that claims levels while going through the result
            /// has to copy it first, or the later levels are tested against the changed state.
            /// </summary>
            public override IEnumerable<int> Handle(GetAllUnclaimedRewardIds request)
            {
                var rewards = mediator.Dispatch(new GetAllRewards());
                if (request.RewardType != UnclaimedRewardType.Paid)
                    foreach (var level in Unclaimed(rewards.FreeRewards.Keys, paid: false))
                        yield return level;
                // Paid levels are left out entirely until the paid pass is bought, so Both gives
                // the free ones alone in that case.
                if (request.RewardType != UnclaimedRewardType.Free && state.State.FandraPassSeason.Paid)
                    foreach (var level in Unclaimed(rewards.PaidRewards.Keys, paid: true))
                        yield return level;
            }

            /// <summary>
            /// A reward counts from the moment its level is reached. At level 3, with rewards at 1,
            /// 3 and 5 and level 1 already claimed, just 3 remains.
            /// </summary>
            IEnumerable<int> Unclaimed(IEnumerable<int> levels, bool paid) =>
                levels.Where(level =>
                    level <= state.State.FandraPassSeason.Level && !state.State.IsFandraPassRewardClaimed(level, paid)
                );
        }
    }

    /// <summary>Returns the rewards of these levels, combined to one loot.</summary>
    public sealed record GetFandraPassCombinedRewards(int[] FreeLevels, int[] PaidLevels)
        : IQuery<RoadmapCombinedRewardsResult>
    {
        public sealed class Handler : JsQueryHandler<GetFandraPassCombinedRewards, RoadmapCombinedRewardsResult>
        {
            protected override string GetJsFuncName => "getFandraPassCombinedRewards";

            protected override IJsConverter<RoadmapCombinedRewardsResult> GetConverter(JsConverters converters) =>
                converters.CombinedRewardResult;

            /// <summary>
            /// Either array can be empty: a claim for a single level fills one and leaves the other
            /// without items. The seed passed in is the stored one, and the result carries the seed
            /// that ClaimReward hands to MutateSeed.
            /// </summary>
            protected override object GetJsArgs(GetFandraPassCombinedRewards request) =>
                new OrtellPassCombinedRewardsSettings(
                    State.State.FandraPassSeason.Id,
                    State.State.GetJsProgress(),
                    State.State.FandraPassSeason.Seed,
                    request.FreeLevels,
                    request.PaidLevels
                );
        }
    }

    /// <summary>
    /// The range comes from the caller, so it needn't start at the player's current level.
    /// </summary>
    public sealed record GetFandraPassRewardsForBuyingLevels(int StartLevel, int EndLevel)
        : IQuery<RewardsForBuyingLevelsResult>
    {
        public sealed class Handler : JsQueryHandler<GetFandraPassRewardsForBuyingLevels, RewardsForBuyingLevelsResult>
        {
            protected override string GetJsFuncName => "getFandraPassRewardsForBuyingLevels";

            protected override IJsConverter<RewardsForBuyingLevelsResult> GetConverter(JsConverters converters) =>
                converters.RewardsForBuyingLevelsConverter;

            protected override object GetJsArgs(GetFandraPassRewardsForBuyingLevels request) =>
                new FandraPassRewardsSettings(
                    State.State.FandraPassSeason.Id,
                    request.StartLevel,
                    request.EndLevel,
                    State.State.OrtellPathRewardHistory.Seed,
                    State.State.GetJsProgress()
                );
        }
    }

    /// <summary>Returns the most valuable rewards of the paid track, by level.</summary>
    public sealed record GetFandraPassValuableRewards : IQuery<IReadOnlyDictionary<int, RewardResult>>
    {
        public sealed class Handler
            : JsQueryHandler<GetFandraPassValuableRewards, IReadOnlyDictionary<int, RewardResult>>
        {
            protected override string GetJsFuncName => "getFandraPassValuableRewards";

            protected override IJsConverter<IReadOnlyDictionary<int, RewardResult>> GetConverter(
                JsConverters converters
            ) => converters.RewardsConvertor;

            protected override object GetJsArgs(GetFandraPassValuableRewards request) =>
                State.State.FandraPassSeason.Id;
        }
    }

    /// <summary>Returns the next reward after the last level. It has no loot while the player lacks points for
    /// it.</summary>
    public sealed record GetFandraPassInfiniteReward : IQuery<GetFandraPassInfiniteRewardResult>
    {
        public sealed class Handler : JsQueryHandler<GetFandraPassInfiniteReward, GetFandraPassInfiniteRewardResult>
        {
            protected override string GetJsFuncName => "getFandraPassInfiniteReward";

            protected override IJsConverter<GetFandraPassInfiniteRewardResult> GetConverter(JsConverters converters) =>
                converters.GetFandraPassInfiniteRewardResultConverter;

            /// <summary>
            /// InfiniteRewards is the number claimed so far, without the one asked for here,
            /// whereas the claim message sends that number plus one.
            /// </summary>
            protected override object GetJsArgs(GetFandraPassInfiniteReward request) =>
                new InfiniteRewardArguments(
                    State.State.FandraPassSeason.Id,
                    State.State.GetJsProgress(),
                    State.State.FandraPassSeason.InfiniteRewards,
                    State.State.FandraPassSeason.Seed
                );
        }
    }

    /// <summary>
    /// The handler supplies no arguments of its own, unlike the other script queries beside it.
    /// RewardsPerDay from the result is the limit for endless rewards.
    /// </summary>
    public sealed record GetFandraPassInfiniteRewardSettings : IQuery<FandraPassInfiniteRewardSettings>
    {
        public sealed class Handler
            : JsQueryHandler<GetFandraPassInfiniteRewardSettings, FandraPassInfiniteRewardSettings>
        {
            protected override string GetJsFuncName => "getFandraPassInfiniteRewardSettings";

            protected override IJsConverter<FandraPassInfiniteRewardSettings> GetConverter(JsConverters converters) =>
                converters.FandraPassInfiniteRewardSettingsConverter;
        }
    }

    public sealed record IsFandraPassInfiniteRewardLimitAvailable : IQuery<bool>
    {
        public sealed class Handler(IReadOnlyStateContainer<Player> state, IMediator mediator)
            : QueryHandler<IsFandraPassInfiniteRewardLimitAvailable, bool>
        {
            /// <summary>
            /// The comparison is strict: with 3 rewards per day, counts of 0, 1 and 2 allow another
            /// claim and 3 refuses it. A limit of 0 allows none. Points play no part here, so true
            /// doesn't mean that the next reward is reached; that shows in the loot of
            /// GetFandraPassInfiniteReward.
            /// </summary>
            public override bool Handle(IsFandraPassInfiniteRewardLimitAvailable request) =>
                state.State.FandraPassSeason.InfiniteRewardsPerPeriod
                < mediator.Dispatch(new GetFandraPassInfiniteRewardSettings()).RewardsPerDay;
        }
    }
}

/// <param name="id">The id of the season.</param>
[JsArgument]
public readonly record struct OrtellPassCombinedRewardsSettings(
    int id,
    JsProgress playerProgress,
    int seed,
    int[] freeLevels,
    int[] paidLevels
);

/// <param name="id">The id of the season.</param>
[JsArgument]
public readonly record struct InfiniteRewardArguments(int id, JsProgress playerProgress, int rewardsClaimed, int seed);
