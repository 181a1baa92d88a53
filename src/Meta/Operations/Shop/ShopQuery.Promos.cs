/*
 * Reads promo offers, either as plain definitions or generated for the player. GetPromoOfferById
 * needs only an id. GeneratePromoOffer and GeneratePromoOfferMany also give the JS rules the
 * player's progress, regional settings, the seeds of the offers and the start of the current day.
 * PromoOffers runs the batch query on the promos in the player's state, drops results without an
 * offer and sorts the rest.
 */
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Models.Shop;

namespace Pexa.Meta.Operations;

public static partial class ShopQuery
{
    /// <summary>Returns an offer as the rules define it, whether it is available to the player or not.</summary>
    public sealed record GetPromoOfferById(int ID) : IQuery<ShopOfferModel>
    {
        public sealed class Handler(IJsExecutor rules, JsConverters converters)
            : QueryHandler<GetPromoOfferById, ShopOfferModel>
        {
            /// <summary>
            /// Neither seed nor progress goes into this call, so the result can differ from the
            /// offer generated for the player.
            /// </summary>
            public override ShopOfferModel Handle(GetPromoOfferById request) =>
                rules.CallFunction("getPromoOfferById", converters.ShopOffer, request.ID);
        }
    }

    /// <summary>Returns a promo offer that is available to the player. For any other offer, it throws an
    /// exception.</summary>
    public sealed record GeneratePromoOffer(int Id) : IQuery<GeneratePromoOfferResult?>
    {
        public sealed class Handler(IStartTimeOfCurrentDayProvider startOfDay)
            : JsQueryHandler<GeneratePromoOffer, GeneratePromoOfferResult?>
        {
            protected override string GetJsFuncName => "generatePromoOffer";

            protected override IJsConverter<GeneratePromoOfferResult?> GetConverter(JsConverters converters) =>
                converters.GeneratePromoOfferResultConverter;

            protected override object GetJsArgs(GeneratePromoOffer request)
            {
                var player = State.State;
                // The seed is stored with the player's promo, so without that entry there is
                // nothing to generate from. The exception comes before the rules are called.
                if (!player.TryGetPromoOfferById(request.Id, out var promo))
                    throw new InvalidOperationException($"There is no promo offer id {request.Id}");
                return new GeneratePromoOfferSettings(
                    request.Id,
                    player.GetJsProgress(),
                    promo.Seed,
                    player.GetRegionalSettings(),
                    startOfDay.Get()
                );
            }

            /// <summary>
            /// In a beta the result is replaced by null, so callers must cope with null even for an
            /// id the player has. An unknown id still throws there, because the arguments are built
            /// first.
            /// </summary>
            protected override GeneratePromoOfferResult? HandleResult(GeneratePromoOfferResult? result) =>
                BetaHelper.IsBeta ? null : result;
        }
    }

    /// <summary>
    /// Only the offers come from the request; progress and region are read from the player's state.
    /// A result may have no Offer, which callers have to filter out.
    /// </summary>
    public sealed record GeneratePromoOfferMany(State.PromoOffers Offers) : IQuery<GeneratePromoOfferResult[]>
    {
        public sealed class Handler(IStartTimeOfCurrentDayProvider startOfDay)
            : JsQueryHandler<GeneratePromoOfferMany, GeneratePromoOfferResult[]>
        {
            protected override string GetJsFuncName => "generatePromoOfferMany";

            protected override IJsConverter<GeneratePromoOfferResult[]> GetConverter(JsConverters converters) =>
                converters.GeneratePromoOfferResultManyConverter;

            protected override object GetJsArgs(GeneratePromoOfferMany request)
            {
                var player = State.State;
                // Copied to a list, because it is read twice and the rules receive ids and seeds
                // as two arrays matched by position. Promos 12 with seed 7 and 15 with seed 9
                // become [12, 15] and [7, 9], so both arrays must keep the same order and length.
                var promos = request.Offers.PromoOffersToEnumerable().ToList();
                var ids = new PromoOfferIdSettings(
                    [.. promos.Select(promo => promo.Id)],
                    [.. promos.Select(promo => promo.Seed)]
                );
                return new PromoOfferPlayerSettings(
                    player.GetJsProgress(),
                    player.GetRegionalSettings(),
                    ids,
                    startOfDay.Get()
                );
            }
        }
    }

    /// <summary>Returns all promo offers that are available to the player, including hidden ones. They are sorted by
    /// importance and then by their end, with those that never end first.</summary>
    public sealed record PromoOffers : IQuery<IReadOnlyList<ShopOfferModel>>
    {
        public sealed class Handler(IMediator mediator, IReadOnlyStateContainer<Player> state)
            : QueryHandler<PromoOffers, IReadOnlyList<ShopOfferModel>>
        {
            /// <summary>
            /// OfType removes results whose Offer is null. Higher SortingOrder comes first, then
            /// the earlier end; an offer without an end counts as long.MaxValue and so follows
            /// those that end. Three offers with order 5 ending at 100, order 5 without end and
            /// order 3 ending at 50 come out in just this sequence. The id settles ties, so the
            /// order doesn't depend on how the promos are stored.
            /// </summary>
            public override IReadOnlyList<ShopOfferModel> Handle(PromoOffers request) =>
                [
                    .. mediator
                        .Dispatch(new GeneratePromoOfferMany(state.State.Shop.Promos))
                        .Select(result => result.Offer)
                        .OfType<ShopOfferModel>()
                        .OrderByDescending(offer => offer.SortingOrder)
                        .ThenBy(offer => state.State.GetPromoOfferExpirationTimeById(offer.Id)?.Value ?? long.MaxValue)
                        .ThenBy(offer => offer.Id),
                ];
        }
    }
}
