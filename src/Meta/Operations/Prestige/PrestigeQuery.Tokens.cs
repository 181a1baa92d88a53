/*
 * Supplies the rules of the prestige token bar: the daily limit, the price of a token in points
 * and what a token gives. These three call script functions without arguments of their own, and
 * ClaimPrestigeTokenPoints uses them to check and carry out an exchange. IsNewTokenAvailable
 * combines the limit and the price with the player's progress to predict a token without changing
 * the state.
 */
namespace Pexa.Meta.Operations;

public static partial class PrestigeQuery
{
    public sealed record GetDailyTokenLimit : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetDailyTokenLimit, int>
        {
            protected override string GetJsFuncName => "getDailyTokenLimit";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;
        }
    }

    public sealed record GetTokenCostForPoints : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetTokenCostForPoints, int>
        {
            protected override string GetJsFuncName => "getPrestigeTokenCost";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;
        }
    }

    public sealed record GetRewardForTokenPoints : IQuery<pexaDTO.Loot>
    {
        public sealed class Handler : JsQueryHandler<GetRewardForTokenPoints, pexaDTO.Loot>
        {
            protected override string GetJsFuncName => "grabTokenForPoints";

            protected override IJsConverter<pexaDTO.Loot> GetConverter(JsConverters converters) => converters.Loot;
        }
    }

    /// <summary>Whether the player would get a token today if they earned this number of points.</summary>
    public sealed record IsNewTokenAvailable(int AddPoints) : IQuery<bool>
    {
        public sealed class Handler(IMediator mediator, IReadOnlyStateContainer<Player> state)
            : QueryHandler<IsNewTokenAvailable, bool>
        {
            public override bool Handle(IsNewTokenAvailable request)
            {
                var progress = state.State.PlayerProgress;
                // The limit comes first: once it is reached, no number of points gives a token
                // today.
                if (progress.PrestigeTokensClaimed >= mediator.Dispatch(new GetDailyTokenLimit()))
                    return false;
                // Points already on the bar count as well. With a cost of 100 and 80 points,
                // adding 20 gives true and adding 19 gives false.
                return progress.PrestigeTokenPoints + request.AddPoints
                    >= mediator.Dispatch(new GetTokenCostForPoints());
            }
        }
    }
}
