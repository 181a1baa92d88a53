/*
 * Answers questions about the pass as a whole: its look, its dates, its offers, its special level
 * counts and its prices. The script-backed handlers name a function and pick the converter for its
 * result. Where an argument is needed, it is the season id from the player's state, an id from the
 * caller, the server's time or a number of levels. The store price is put together in C#, from an
 * offer id, the promo offer behind it and the store's own price text.
 */
using Kestro.Networking;
using Pexa.Meta.Models.FandraPass;
using Pexa.Meta.Platform.Payments;

namespace Pexa.Meta.Operations;

public static partial class FandraPassQuery
{
    public sealed record GetFandraPassVisualInfo : IQuery<FandraPassVisualModel>
    {
        public sealed class Handler : JsQueryHandler<GetFandraPassVisualInfo, FandraPassVisualModel>
        {
            protected override string GetJsFuncName => "getFandraPassVisualInfo";

            protected override IJsConverter<FandraPassVisualModel> GetConverter(JsConverters converters) =>
                converters.FandraPassVisualConverter;

            protected override object GetJsArgs(GetFandraPassVisualInfo request) => State.State.FandraPassSeason.Id;
        }
    }

    /// <summary>Returns the season that is running by the server's clock. The player's state may still contain the
    /// previous one.</summary>
    public sealed record GetFandraPassIdByTime : IQuery<int>
    {
        /// <summary>
        /// The argument is the server's current time in milliseconds instead of an id from the
        /// state, which is why the result can differ from the player's season.
        /// </summary>
        public sealed class Handler(IServerTimeProvider serverTime) : JsQueryHandler<GetFandraPassIdByTime, int>
        {
            protected override string GetJsFuncName => "getFandraPassIdByTime";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;

            protected override object GetJsArgs(GetFandraPassIdByTime request) => serverTime.CurrentServerTimeMs();
        }
    }

    /// <summary>Returns when a season starts, in milliseconds since 1970.</summary>
    public sealed record GetFandraPassStartDate(int Id) : IQuery<long>
    {
        public sealed class Handler : JsQueryHandler<GetFandraPassStartDate, long>
        {
            protected override string GetJsFuncName => "getFandraPassStartDate";

            protected override IJsConverter<long> GetConverter(JsConverters converters) => CommonJsConverters.Long;

            /// <summary>
            /// The id comes from the caller, so seasons other than the player's can be asked for.
            /// </summary>
            protected override object GetJsArgs(GetFandraPassStartDate request) => request.Id;
        }
    }

    /// <summary>Returns when the player's season ends, in UTC.</summary>
    public sealed record GetFandraPassExpirationTime : IQuery<DateTime>
    {
        public sealed class Handler(IReadOnlyStateContainer<Player> state, IJsExecutor rules)
            : QueryHandler<GetFandraPassExpirationTime, DateTime>
        {
            /// <summary>
            /// The script gives milliseconds since the epoch, so 86,400,000 becomes exactly one day
            /// after it. UnixEpoch is of UTC kind and AddMilliseconds keeps that, so code that
            /// shows local time has to convert the result.
            /// </summary>
            public override DateTime Handle(GetFandraPassExpirationTime request) =>
                DateTime.UnixEpoch.AddMilliseconds(
                    rules.CallFunction("getFandraPassEndDate", CommonJsConverters.Long, state.State.FandraPassSeason.Id)
                );
        }
    }

    /// <summary>
    /// No season id is passed here, unlike in GetFandraPassMaxLevel.
    /// </summary>
    public sealed record GetTutorialFandraPassMaxLvl : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetTutorialFandraPassMaxLvl, int>
        {
            protected override string GetJsFuncName => "getTutorialFandraPassMaxLvl";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;
        }
    }

    /// <summary>Returns the id of the promo offer that sells the paid track.</summary>
    public sealed record GetFandraPassOffer : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetFandraPassOffer, int>
        {
            protected override string GetJsFuncName => "getPaidFandraPassOffer";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;
        }
    }

    /// <summary>
    /// GetFandraPassCost uses this id in place of the one from GetFandraPassOffer when Plus is set.
    /// </summary>
    public sealed record GetFandraPassPlusOffer : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetFandraPassPlusOffer, int>
        {
            protected override string GetJsFuncName => "getFandraPassPlusOffer";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;
        }
    }

    /// <summary>
    /// Buying the pass with Plus adds this number to the player's level and then cuts the sum at
    /// the last level.
    /// </summary>
    public sealed record GetFandraPassPlusExtraLevels : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetFandraPassPlusExtraLevels, int>
        {
            protected override string GetJsFuncName => "getFandraPassPlusExtraLevels";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;
        }
    }

    /// <summary>Returns the price of the pass as a text of the store.</summary>
    public sealed record GetFandraPassCost(bool Plus) : IQuery<string>
    {
        public sealed class Handler(IMediator mediator, IInAppStore store) : QueryHandler<GetFandraPassCost, string>
        {
            public override string Handle(GetFandraPassCost request)
            {
                var id = request.Plus
                    ? mediator.Dispatch(new GetFandraPassPlusOffer())
                    : mediator.Dispatch(new GetFandraPassOffer());
                // Each step can end in null: no promo offer for the id, no offer inside it, or no
                // product in that. The result is then an empty text and not an error, so callers
                // that show the price have to expect one.
                var product = mediator.Dispatch(new ShopQuery.GeneratePromoOffer(id))?.Offer?.InApp;
                return product == null ? "" : store.GetLocalizedPrice(product);
            }
        }
    }

    /// <summary>Returns the price for rising from the player's current level to this one.</summary>
    public sealed record GetFandraPassLevelsCost(int TargetLevel) : IQuery<IReadOnlyList<pexaDTO.Currency>>
    {
        public sealed class Handler : JsQueryHandler<GetFandraPassLevelsCost, IReadOnlyList<pexaDTO.Currency>>
        {
            protected override string GetJsFuncName => "getFandraPassLevelsCost";

            protected override IJsConverter<IReadOnlyList<pexaDTO.Currency>> GetConverter(JsConverters converters) =>
                converters.CurrencyMapConverter;

            /// <summary>
            /// The script gets the number of levels to buy, not the target: from level 4 to level 7
            /// it is 3. FandraPassLevelUpCommand refuses targets at or below the current level
            /// before it asks for the price, so its check gets here with at least 1.
            /// </summary>
            protected override object GetJsArgs(GetFandraPassLevelsCost request) =>
                request.TargetLevel - State.State.FandraPassSeason.Level;
        }
    }
}
