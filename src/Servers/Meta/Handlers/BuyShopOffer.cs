/*
 * Sells an offer from a section of the player's shop, once, and answers with the order that holds
 * its loot.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class BuyShopOffer : StateHandler<BuyShopOfferRequest>
{
    protected override IMessage Handle(MetaCall call, BuyShopOfferRequest request)
    {
        // A missing shop, section or offer ends in the same error.
        var offer =
            call.Player.Shop?.Offers.FirstOrDefault(section => section.ShopType == (int)request.ShopType)
                ?.Offers.FirstOrDefault(offer => offer.Id == request.OfferId)
            ?? throw new MetaError(RequestErrorCode.InvalidShopOffer);
        if (offer.Bought)
            throw new MetaError(RequestErrorCode.OfferBought);
        // The stored price must equal the one in the request, so either of them can be charged
        // below.
        if (!offer.Offer.Price.Equals(request.Price))
            throw new MetaError(RequestErrorCode.InvalidPriceRequested);
        // Payment comes before the mark: if Pay throws, the offer isn't marked as bought.
        Purse.Pay(call.Player, request.Price);
        offer.Bought = true;
        return new ShopOfferBuyResult
        {
            OfferId = offer.Id,
            Order = Orders.Give(call.Player, AssetsChangeReason.ShopOffer, offer.Offer.Loot),
        };
    }
}
