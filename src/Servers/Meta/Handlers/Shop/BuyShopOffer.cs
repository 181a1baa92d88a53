/*
 * Sells a shop offer for currencies. The rules look up the offer, which is then marked as bought
 * on its shelf or, for a promo shop without one, through Promos. After that the wallet pays the
 * price, and the loot goes into a new order that is returned to the client.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class BuyShopOffer : MetaHandler<BuyShopOfferRequest>
{
    protected override IMessage Handle(MetaCall call, BuyShopOfferRequest request)
    {
        // Protobuf keeps enum numbers it doesn't know, so a value outside the enum can arrive here
        // and has to be refused.
        MetaError.Unless(
            request.ShopType != ShopType.UnknownShop && Enum.IsDefined(request.ShopType),
            RequestErrorCode.InvalidShopType
        );
        var offerQuery = new
        {
            shopType = request.ShopType,
            id = request.OfferId,
            playerProgress = call.Progress,
            pending = Orders.PendingLoot(call.Player),
        };

        // An offer without a price can't be bought with currencies; players get it by watching an ad or from the store.
        if (call.Rules.Find<ShopShelves.Offer>("findOffer", offerQuery) is not { Price.Count: > 0 } offer)
            throw new MetaError(RequestErrorCode.InvalidShopOffer);
        if (ShopShelves.Find(call.Player, request.ShopType) is { } shelf)
            TakeFromShelf(call, shelf, request);
        else if (request.ShopType == ShopType.PromoShop)
            Promos.MarkBought(call, offer.Id);
        MetaError.Unless(!offer.HiddenOffer, RequestErrorCode.InvalidShopOffer);

        Wallet.Pay(call.Player, offer.Price, request.Price);
        call.Count(Counters.Purchases);
        return new ShopOfferBuyResult
        {
            OfferId = offer.Id,
            Order = Orders.Create(call, AssetsChangeReason.ShopOffer, offer.Loot),
            Shop = request.SendShopBack ? call.Player.Shop : null,
        };
    }

    /// <summary>
    /// Marks the shelf's slot as bought, which blocks a second purchase while the mark stands.
    /// </summary>
    static void TakeFromShelf(MetaCall call, RefreshableOffers shelf, BuyShopOfferRequest request)
    {
        var slot =
            shelf.Offers.FirstOrDefault(slot => slot.Id == request.OfferId)
            ?? throw new MetaError(RequestErrorCode.InvalidShopOffer);
        MetaError.Unless(!slot.Bought, RequestErrorCode.OfferBought);
        // The client names the refresh time it has seen, so an offer from an older deal of the
        // shelf is refused. The slack admits requests that arrive a little late: with a refresh at
        // 1000 and a slack of 50, a purchase at 1050 still passes.
        var isCurrent =
            shelf.NextRefreshTime.Equals(request.NextRefreshTime)
            && call.Now <= shelf.NextRefreshTime.Value + MetaCall.ClockSlack;
        MetaError.Unless(isCurrent, RequestErrorCode.ExpiredOffer);
        slot.Bought = true;
    }
}
