/*
 * Brings promo codes, promo offers and refreshed shop sections from the server into the player's
 * state. UsePromoCode and ShopRefresh send a request and write the answer in HandleResponse.
 * UpdatePromoOffers sends nothing: PromoOffersUpdateEventHandler dispatches it with the offers
 * that a server event delivers. All three write through PlayerState.Change.
 */
using Google.Protobuf.WellKnownTypes;
using Kestro.Networking;
using RequestErrorCode = pexaDTO.RequestErrorCode;

namespace Pexa.Meta.Operations;

public static partial class ShopCommand
{
    /// <summary>Redeems a promo code for an order. If the server refuses the code, the stream ends with an error whose
    /// message is the name of the reason.</summary>
    public sealed record UsePromoCode(string? PromoCode) : IQueuedCommand
    {
        /// <summary>
        /// Replaces the property that the record would generate, so that validation and request see
        /// the same upper-case code: "abc12" is sent as "ABC12". Null stays null and is left to
        /// Validate.
        /// </summary>
        public string? PromoCode { get; } = PromoCode?.ToUpperInvariant();

        public sealed class Handler(PlayerState state, IARPCExecutor executor, IARPCErrorHandler errors)
            : OnlineCommandHandler<UsePromoCode, pexaDTO.UsePromoCodeResponse>(executor, errors)
        {
            protected override MSP.Request Request => MSP.Request.USE_PROMO_CODE;
            protected override bool ErrorOnFailure => true;

            /// <summary>
            /// Has to refuse null as well as an empty code, because the StringValue built for the
            /// request throws on null.
            /// </summary>
            protected override ValidationResult Validate(UsePromoCode command) =>
                Require.That(!string.IsNullOrEmpty(command.PromoCode), "PromoCode is empty");

            protected override IMessage GetRequestArgs(UsePromoCode command) =>
                new StringValue { Value = command.PromoCode };

            protected override void HandleResponse(pexaDTO.UsePromoCodeResponse response, UsePromoCode command) =>
                state.Change(player => player.AddNotRegularlyOrder(response.Order));

            /// <summary>
            /// The three listed codes are expected refusals of a promo code. HandleErrors tells
            /// whether the result was one of them; any other error goes on to the base handler.
            /// </summary>
            protected override void ErrorHandle(IRPCResult result, UsePromoCode command)
            {
                if (
                    !result.HandleErrors(
                        RequestErrorCode.PromoCodeExpired,
                        RequestErrorCode.PromoCodeUsedAlready,
                        RequestErrorCode.PromoCodeInvalid
                    )
                )
                    base.ErrorHandle(result, command);
            }
        }
    }

    public sealed record UpdatePromoOffers(pexaDTO.PromoOffers PromoOffers) : ICommand
    {
        public sealed class Handler(PlayerState state) : CommandHandler<UpdatePromoOffers, Unit>
        {
            public override Unit Handle(UpdatePromoOffers request)
            {
                // Fills the Promos object that the player already has, inside Change, instead of
                // putting a new one in its place.
                state.Change(player => PlayerConverter.FillPromoOffers(player.Shop.Promos, request.PromoOffers));
                return Unit.Default;
            }
        }
    }

    /// <summary>Loads new offers for all sections whose refresh time has come. The type only tells for which section
    /// the counters of ad placements are reset.</summary>
    public sealed record ShopRefresh(pexaDTO.ShopType ShopType) : IQueuedCommand
    {
        public sealed class ShopRefreshHandler(
            PlayerState state,
            IMediator mediator,
            IARPCExecutor executor,
            IARPCErrorHandler errors
        ) : OnlineCommandHandler<ShopRefresh, pexaDTO.Shop>(executor, errors)
        {
            protected override MSP.Request Request => MSP.Request.REFRESH_OFFERS;

            protected override ValidationResult Validate(ShopRefresh command) => ValidationResult.Valid;

            protected override IMessage GetRequestArgs(ShopRefresh command) => new pexaDTO.RefreshOffersRequest();

            protected override void HandleResponse(pexaDTO.Shop response, ShopRefresh command) =>
                state.Change(player =>
                {
                    // Offers and ad counters change in one step, so nobody who observes the state
                    // sees new offers with old counters.
                    PlayerConverter.FillShop(player.Shop, response);
                    foreach (
                        var place in mediator.Dispatch(new AdvertisementQuery.GetRefreshableAdsInShop(command.ShopType))
                    )
                    {
                        // Creates the entry if the player has none for this place, so the counters
                        // can be set without a null check.
                        var entry = player.PlayerAds.GetOrAddAdEntriesByPlace(place.DtoToMetaState());
                        entry.WithAdCounter = 0;
                        entry.WithCurrencyCounter = 0;
                    }
                });
        }
    }
}

public sealed class PromoOffersUpdateEventHandler(INetworkEventsBroadcaster<MSP.Event> events, IMediator mediator)
    : EventHandler(events, MSP.Event.PROMO_OFFERS_UPDATE_EVENT)
{
    protected override void OnEvent(NetworkEvent e)
    {
        // An event without a PromoOffers payload is dropped completely: neither the command nor
        // the base handler runs.
        if (e.getExtensible<pexaDTO.PromoOffers>() is not { } offers)
            return;
        // The state is updated before the base handler runs, so whatever reacts there already
        // finds the new offers.
        mediator.Dispatch(new ShopCommand.UpdatePromoOffers(offers));
        base.OnEvent(e);
    }
}
