/*
 * Reads two settings for rewards from rule scripts: the icons and the schedule of reward days.
 * Both handlers call the executor directly, without arguments, so the answers don't depend on
 * player data sent from here.
 */
using Pexa.Meta.Models.Rewards;
using Pexa.Meta.Models.Shop;

namespace Pexa.Meta.Operations;

public static class RewardsQuery
{
    public sealed record GetRewardsIcons : IQuery<RewardsIcons>
    {
        public sealed class Handler(IJsExecutor rules, JsConverters converters)
            : QueryHandler<GetRewardsIcons, RewardsIcons>
        {
            public override RewardsIcons Handle(GetRewardsIcons request) =>
                rules.CallFunction("getRewardsIcons", converters.RewardsIconsConverter);
        }
    }

    /// <summary>Returns when the days for daily rewards begin.</summary>
    public sealed record GetRewardTimeSchedule : IQuery<Schedule>
    {
        public sealed class Handler(IJsExecutor rules, JsConverters converters)
            : QueryHandler<GetRewardTimeSchedule, Schedule>
        {
            /// <summary>
            /// The converter has to match the shape that this function returns, just as
            /// RewardsIconsConverter does for the icons.
            /// </summary>
            public override Schedule Handle(GetRewardTimeSchedule request) =>
                rules.CallFunction("getRewardTimeSchedule", converters.Schedule);
        }
    }
}
