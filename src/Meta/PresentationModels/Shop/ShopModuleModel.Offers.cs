using Pexa.Meta.Models.Shop;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.PresentationModels;

// What each section has on offer.
public sealed partial class ShopModuleModel
{
    List<IShopElementBasePresentationModel> CreateElements(ShopType section, CompositeDisposable build)
    {
        switch (section)
        {
            case ShopType.DailyShop:
                return Sorted(OffersOnShelf(section).Select(offer => CreateDailyOffer(offer, build)));
            case ShopType.SkinUpgradesShop:
                return Sorted(
                    OffersOnShelf(section)
                        .Select(offer =>
                            offerModelFactory.CreateUpgradeOffer(
                                offer,
                                new(section, build, IsSmall: IsSmall(offer), OnComplete: UpdateOfferState)
                            )
                        )
                );
            case ShopType.CurrenciesShop:
                return Sorted(
                    Mediator
                        .Dispatch(new ShopQuery.GetOffers(section))
                        .Select(offer =>
                            offerModelFactory.CreateResourceOffer(offer, new(section, build, IsSmall: IsSmall(offer)))
                        )
                );
            case ShopType.PromoShop:
                return Sorted(
                    Container
                        .State.Shop.Promos.GetActivePromoOffers(serverTimeProvider)
                        .Select(promo => CreatePromoOffer(promo, build))
                );
            case ShopType.FreeShop:
                return [.. CreateFreeElements(build)];
            default:
                Log.Error($"Cant find models for section {section}");
                return [];
        }
    }

    static List<IShopElementBasePresentationModel> Sorted(IEnumerable<IShopOfferBasePresentationModel?> offers) =>
        [.. offers.OfType<IShopOfferBasePresentationModel>().OrderBy(offer => offer.SortingOrder)];

    static bool IsSmall(ShopOfferModel offer) => offer.Visual?.Layout == OfferLayout.SMALL;

    /// <summary>The rules list all that a daily section can hold, and the player state which of it he has been dealt.</summary>
    IEnumerable<ShopOfferModel> OffersOnShelf(ShopType section)
    {
        var shelf = Container.State.Shop.GetOffersSection(section);
        if (!shelf.Exists)
            return [];
        var offers = Mediator.Dispatch(new ShopQuery.GetOffers(section));
        return shelf
            .OffersList.Join(offers, slot => slot.Id, offer => offer.Id, (_, offer) => offer)
            .Where(offer => !offer.IsHidden);
    }

    IShopOfferBasePresentationModel? CreateDailyOffer(ShopOfferModel offer, CompositeDisposable build)
    {
        const ShopType section = ShopType.DailyShop;
        var loot = Container.State.Shop.GetOneTimeOfferById(section, offer.Id)!.Value.Offer.Loot;
        if (loot.HasAds())
            return IsOffered(loot.AdObject.MetaStateToDto())
                ? offerModelFactory.CreateAdsOffer(offer, section, shopNotificatorUnit, build)
                : null;

        var place = new OfferPlace(section, build, IsSmall: IsSmall(offer), OnComplete: UpdateOfferState);
        if (loot.IsHaveProfileCustomization())
            return offerModelFactory.CreateProfileCustomizationOffer(offer, place);
        if (loot.IsHaveCustomization())
            return offerModelFactory.CreateCustomizationOffer(offer, place);
        return loot.IsHaveHeroShard() ? offerModelFactory.CreateUnlockOffer(offer, place) : null;
    }

    IShopOfferBasePresentationModel? CreatePromoOffer(PromoOffer promo, CompositeDisposable build)
    {
        if (Mediator.Dispatch(new ShopQuery.GeneratePromoOffer(promo.Id))?.Offer is not { IsHidden: false } offer)
            return null;
        var timer = OfferPlace.TimerOf(offer, promo.FinishTime.Value);
        return offerModelFactory.CreateOffer(
            offer,
            new(ShopType.PromoShop, build, timer, IsSmall(offer), OnComplete: _ => Update())
        );
    }

    IEnumerable<IShopElementBasePresentationModel> CreateFreeElements(CompositeDisposable build)
    {
        foreach (
            var offer in Mediator
                .Dispatch(new FreeOfferQuery.GetAvailableFreeOffers())
                .OrderByDescending(offer => offer.SortingOrder)
        )
            yield return offerModelFactory.CreateSubscriptionFreeOffer(offer, build, onBuy: () => Update());
        if (Mediator.Dispatch(new ShopQuery.CanUsePromoCode()))
            yield return offerModelFactory.CreatePromoCodeModel();
    }

    // A daily offer stays in its place, marked as bought.
    void UpdateOfferState(ShopOfferModel bought)
    {
        if (_fullOffersListWithoutSlots.Find(offer => offer.ID == bought.Id) is { } found)
            found.SetBought();
        else
            Log.Error($"Cant find or no state for offer with id {bought.Id}");
    }
}
