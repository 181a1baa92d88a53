/*
 * Answers questions about arcade queues and their rewards. Three of the queries run a JavaScript
 * function: the handler supplies its name, its argument and the converter for the result.
 * DoesRewardClaimed calls no script and searches the player's state instead.
 */
using Kestro.Networking;
using Pexa.Meta.Models.Arcade;
using Pexa.Meta.Models.Shop;

namespace Pexa.Meta.Operations;

public static partial class ArcadeQuery
{
    public sealed record GetCurrentQueueInfo(string QueueName) : IQuery<ArcadeQueueInfo>
    {
        public sealed class Handler(IServerTimeProvider time) : JsQueryHandler<GetCurrentQueueInfo, ArcadeQueueInfo>
        {
            protected override string GetJsFuncName => "getQueueInfo";

            protected override IJsConverter<ArcadeQueueInfo> GetConverter(JsConverters converters) =>
                converters.ArcadeQueueInfoConverter;

            /// <summary>
            /// The server time is read anew for each request, so the result follows the server's
            /// clock and not the one of the device.
            /// </summary>
            protected override object GetJsArgs(GetCurrentQueueInfo request) =>
                new GetQueueInfoParameters(request.QueueName, time.CurrentServerTimeMs(), null);
        }
    }

    public sealed record GetQueueOneTimeReward(string QueueName) : IQuery<pexaDTO.Loot>
    {
        public sealed class Handler : JsQueryHandler<GetQueueOneTimeReward, pexaDTO.Loot>
        {
            protected override string GetJsFuncName => "getQueueOneTimeReward";

            protected override IJsConverter<pexaDTO.Loot> GetConverter(JsConverters converters) => converters.Loot;

            /// <summary>
            /// The function takes the bare queue name, not a parameter object as getQueueInfo does.
            /// </summary>
            protected override object GetJsArgs(GetQueueOneTimeReward request) => request.QueueName;
        }
    }

    public sealed record GetQueueRewardSchedule(string QueueName) : IQuery<Schedule>
    {
        public sealed class Handler : JsQueryHandler<GetQueueRewardSchedule, Schedule>
        {
            protected override string GetJsFuncName => "getQueueRewardSchedule";

            protected override IJsConverter<Schedule> GetConverter(JsConverters converters) => converters.Schedule;

            protected override object GetJsArgs(GetQueueRewardSchedule request) => request.QueueName;
        }
    }

    /// <summary>Whether the reward of the current period has been claimed.</summary>
    public sealed record DoesRewardClaimed(string QueueName) : IQuery<bool>
    {
        public sealed class Handler(IReadOnlyStateContainer<Player> state, IServerTimeProvider time)
            : QueryHandler<DoesRewardClaimed, bool>
        {
            public override bool Handle(DoesRewardClaimed request)
            {
                var now = time.CurrentServerTimeMs();
                // An entry counts as claimed until its next reward time has passed. With now =
                // 1000, an entry at 1000 or 1500 gives true and one at 999 gives false. A queue
                // without an entry gives false. Both times must be in milliseconds for the
                // comparison to hold.
                return state.State.BattleData.OneTimeRewardsList.Any(reward =>
                    reward.QueueText == request.QueueName && reward.NextRewardTime.Value >= now
                );
            }
        }
    }
}
