/*
 * Reads the free offers from the JS rules and filters them for the player. GetAvailableFreeOffers
 * takes the types from GetAllFreeOffers, loads each one through GetFreeOffer and yields those that
 * are shown, unclaimed and offered on this platform and in this country.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Models.FreeOffer;

namespace Pexa.Meta.Operations;

public static class FreeOfferQuery
{
    public sealed record GetAllFreeOffers : IQuery<IEnumerable<int>>
    {
        public sealed class Handler : JsQueryHandler<GetAllFreeOffers, IEnumerable<int>>
        {
            protected override string GetJsFuncName => "getAllFreeOfferTypes";

            protected override IJsConverter<IEnumerable<int>> GetConverter(JsConverters converters) =>
                CommonJsConverters.IntArray;
        }
    }

    public sealed record GetFreeOffer(int Type) : IQuery<FreeOfferModel>
    {
        public sealed class Handler(IJsExecutor rules, JsConverters converters, IServerSettingsProvider server)
            : QueryHandler<GetFreeOffer, FreeOfferModel>
        {
            public override FreeOfferModel Handle(GetFreeOffer request)
            {
                var offer = rules.CallFunction("getFreeOfferByType", converters.FreeOfferModelConverter, request.Type);
                // The Url from the rules is resolved through the server settings and written to a
                // copy of the offer.
                return offer with { Url = server.Settings.Resolve(offer.Url) };
            }
        }
    }

    /// <summary>Returns the offers that the player can still claim in their country and on this device. The state is
    /// read again each time the result is enumerated.</summary>
    public sealed record GetAvailableFreeOffers : IQuery<IEnumerable<FreeOfferModel>>
    {
        public sealed class Handler(IMediator mediator, IReadOnlyStateContainer<Player> state)
            : QueryHandler<GetAvailableFreeOffers, IEnumerable<FreeOfferModel>>
        {
            /// <summary>
            /// This is an iterator: nothing runs until the result is enumerated, and each
            /// enumeration repeats the rule calls too. Copy the result to use it more than once.
            /// </summary>
            public override IEnumerable<FreeOfferModel> Handle(GetAvailableFreeOffers request)
            {
                var country = state.State.GetCountryCode();
                foreach (var type in mediator.Dispatch(new GetAllFreeOffers()))
                {
                    var offer = mediator.Dispatch(new GetFreeOffer(type));
                    if (offer.Show == true && !state.State.IsFreeOfferClaimed(offer.Id) && IsOffered(offer, country))
                        yield return offer;
                }
            }

            /// <summary>
            /// An empty Platforms or IncludedRegions means no limit, and an exclusion beats an
            /// inclusion. With DE and FR included and FR excluded, a player in DE gets the offer
            /// and one in FR does not.
            /// </summary>
            static bool IsOffered(FreeOfferModel offer, string country) =>
                (offer.Platforms.Length == 0 || offer.Platforms.Contains(PlatformHelper.GetPlatform()))
                && (offer.IncludedRegions.Length == 0 || offer.IncludedRegions.Contains(country))
                && !offer.ExcludedRegions.Contains(country);
        }
    }
}
