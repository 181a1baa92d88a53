using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.State;

public static class PlayerShopHelper
{
    /// <summary>Returns a section of the shop. Check its property <c>Exists</c> before you read it.</summary>
    public static RefreshableOffers GetOffersSection(this Shop shop, ShopType shopType) =>
        shop.OffersList.Find(section => section.ShopType == (int)shopType).GetValueOrDefault();

    public static OneTimeOffer? GetOneTimeOfferById(this Shop shop, ShopType shopType, int id)
    {
        if (shopType is ShopType.CurrenciesShop or ShopType.PromoShop)
            return null;
        var section = shop.GetOffersSection(shopType);
        var found = section.Exists ? section.OffersList.Find(offer => offer.Id == id) : null;
        if (found == null)
            Log.Error($"Cant find one time offer in state {id}");
        return found;
    }

    public static pexaDTO.Currency GetPrice(this ShopOffer offer) => offer.Price(0).ToDto();

    public static pexaDTO.Currency GetPrice(this OneTimeOffer offer) => offer.Offer.GetPrice();

    public static IEnumerable<Currency> PriceAsEnumerable(this PlayerState playerState, OneTimeOffer offer) =>
        new FlatBufferToEnumerable<Player, Currency>(
            playerState,
            (_, i) => offer.Offer.Price(i),
            _ => offer.Offer.PriceLength,
            EmptyHelper.IsEmpty
        );

    public static List<PromoOffer> GetActivePromoOffers(this PromoOffers offers, IServerTimeProvider timeProvider)
    {
        var now = timeProvider.CurrentServerTimeMs();
        return
        [
            .. offers
                .PromoOffersToEnumerable()
                .Where(offer => offer.FinishTime.IsEmpty() || offer.FinishTime.Value > now),
        ];
    }

    public static bool TryGetPromoOfferById(this Player player, int id, out PromoOffer promoOffer)
    {
        promoOffer = player.Shop.Promos.OffersList.Find(offer => offer.Id == id).GetValueOrDefault();
        return promoOffer.Exists;
    }

    public static Timestamp? GetPromoOfferExpirationTimeById(this Player playerState, int id) =>
        playerState.TryGetPromoOfferById(id, out var offer) ? offer.FinishTime : null;

    public static IEnumerable<PromoOffer> PromoOffersToEnumerable(this PromoOffers offers) =>
        offers.OffersList.Where(offer => !offer.IsEmpty());
}
