/*
 * Answers questions about the shop by calling functions of the game's script rules and converting
 * their results into models. Queries that need the player's state, and CanUsePromoCode, go through
 * JsQueryHandler, which is given a function name, a converter and arguments; the others call the
 * script executor directly or build on another query. GetOfferById dispatches GetOffers, which
 * dispatches GetShop, so finding one offer generates the whole section again. No query here
 * changes the player's state.
 */
using Kestro.Networking;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Models.Shop;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.Operations;

public static partial class ShopQuery
{
    /// <summary>Returns the offers of a section. For a daily section these are all possible offers; the player's state
    /// tells which of them are available today.</summary>
    public sealed record GetShop(ShopType Type) : IQuery<ShopModel>
    {
        public sealed class Handler : JsQueryHandler<GetShop, ShopModel>
        {
            protected override string GetJsFuncName => "generateShopForPlayer";

            protected override IJsConverter<ShopModel> GetConverter(JsConverters converters) => converters.Shop;

            protected override object GetJsArgs(GetShop request)
            {
                var player = State.State;
                var section = player.Shop.GetOffersSection(request.Type);
                // The seed makes the script generate the offers that belong to the player's stored
                // section. A section that doesn't exist yet, and the currencies section in every
                // case, gets 0: with a stored seed of 42, another section sends 42, but
                // CurrenciesShop still sends 0.
                var seed = section.Exists && request.Type != ShopType.CurrenciesShop ? section.Seed : 0;
                return new ShopSettings(
                    player.GetJsProgress(),
                    request.Type,
                    player.GetRegionalSettings(),
                    seed,
                    DeviceDay.StartMs
                );
            }
        }
    }

    /// <summary>
    /// Narrows GetShop down to its offers. Callers that need the rest of the shop model have to
    /// dispatch GetShop themselves.
    /// </summary>
    public sealed record GetOffers(ShopType Type) : IQuery<IReadOnlyList<ShopOfferModel>>
    {
        public sealed class Handler(IMediator mediator) : QueryHandler<GetOffers, IReadOnlyList<ShopOfferModel>>
        {
            public override IReadOnlyList<ShopOfferModel> Handle(GetOffers request)
            {
                var offers = mediator.Dispatch(new GetShop(request.Type)).Offers;
                // Beta builds drop the offers that have an in-app purchase, so three offers of
                // which one has HasInApp become two. Otherwise the model's own list is returned
                // without copying.
                return BetaHelper.IsBeta ? [.. offers.Where(offer => !offer.HasInApp)] : offers;
            }
        }
    }

    /// <summary>Returns an offer from the section that sells currencies; null if it isn't there.</summary>
    public sealed record GetOfferById(int Id) : IQuery<ShopOfferModel?>
    {
        public sealed class Handler(IMediator mediator) : QueryHandler<GetOfferById, ShopOfferModel?>
        {
            public override ShopOfferModel? Handle(GetOfferById request)
            {
                // Only the currencies section is searched, so the id of an offer in another
                // section isn't found. The beta filter of GetOffers applies as well, which hides
                // in-app offers from this lookup. If two offers shared an id, the first would win.
                var found = mediator
                    .Dispatch(new GetOffers(ShopType.CurrenciesShop))
                    .FirstOrDefault(offer => offer.Id == request.Id);
                // A miss is logged but doesn't throw, so callers must handle null.
                if (found == null)
                    Log.Error($"There is no offer with id {request.Id}");
                return found;
            }
        }
    }

    /// <summary>Returns the sections in the order of their tabs.</summary>
    public sealed record GetShopSections : IQuery<IReadOnlyList<ShopType>>
    {
        public sealed class Handler(IJsExecutor rules, JsConverters converters)
            : QueryHandler<GetShopSections, IReadOnlyList<ShopType>>
        {
            public override IReadOnlyList<ShopType> Handle(GetShopSections request) =>
                rules.CallFunction("getShopTabsOrder", converters.ShopSectionsConverter);
        }
    }

    /// <summary>
    /// The schedule is requested without arguments, so it is not specific to a section or a player
    /// as far as the caller can tell.
    /// </summary>
    public sealed record GetShopTimer : IQuery<Schedule>
    {
        public sealed class Handler(IJsExecutor rules, JsConverters converters) : QueryHandler<GetShopTimer, Schedule>
        {
            public override Schedule Handle(GetShopTimer request) =>
                rules.CallFunction("getShopSchedule", converters.Schedule);
        }
    }

    public sealed record GetShopVisual(ShopType Type) : IQuery<ShopVisual>
    {
        public sealed class Handler(IJsExecutor rules, JsConverters converters)
            : QueryHandler<GetShopVisual, ShopVisual>
        {
            public override ShopVisual Handle(GetShopVisual request) =>
                rules.CallFunction("getShopVisualSettings", converters.ShopVisualConverter, request.Type);
        }
    }

    /// <summary>
    /// The caller supplies the number of refreshes, so it can ask for the price of any refresh, not
    /// only the next one.
    /// </summary>
    public sealed record GetRefreshPrice(int RefreshCount) : IQuery<pexaDTO.Currency?>
    {
        public sealed class Handler(IJsExecutor rules, JsConverters converters)
            : QueryHandler<GetRefreshPrice, pexaDTO.Currency?>
        {
            /// <summary>
            /// The script answers with a collection of currencies, of which only the first is used
            /// as the price. An empty collection gives the default value instead of an exception.
            /// </summary>
            public override pexaDTO.Currency? Handle(GetRefreshPrice request) =>
                rules
                    .CallFunction("getShopRefreshPrice", converters.CurrencyMapConverter, request.RefreshCount)
                    .FirstOrDefault();
        }
    }

    /// <summary>
    /// The decision is left to the script, which receives the count from the caller together with
    /// the player's current progress and the section.
    /// </summary>
    public sealed record IsRefreshAvailable(int RefreshCount, ShopType ShopType) : IQuery<bool>
    {
        public sealed class Handler : JsQueryHandler<IsRefreshAvailable, bool>
        {
            protected override string GetJsFuncName => "canShopBeRefreshed";

            protected override IJsConverter<bool> GetConverter(JsConverters converters) => CommonJsConverters.Bool;

            protected override object GetJsArgs(IsRefreshAvailable request) =>
                new RefreshAvailableSettings(request.RefreshCount, State.State.GetJsProgress(), request.ShopType);
        }
    }

    public sealed record CanUsePromoCode : IQuery<bool>
    {
        public sealed class Handler : JsQueryHandler<CanUsePromoCode, bool>
        {
            protected override string GetJsFuncName => "canUsePromoCode";

            protected override IJsConverter<bool> GetConverter(JsConverters converters) => CommonJsConverters.Bool;

            /// <summary>
            /// The platform is the only input, so the answer doesn't depend on the player's
            /// progress.
            /// </summary>
            protected override object GetJsArgs(CanUsePromoCode request) => PlatformHelper.GetPlatform();
        }
    }
}
