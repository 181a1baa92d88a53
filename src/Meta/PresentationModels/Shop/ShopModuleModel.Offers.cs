/*
 * Creates the elements of one section at a time for BuildOfferList. CreateElements picks the
 * source by section type: the player's own slots, the shop query, the active promos or the free
 * offers. A creator returns null for an offer that cannot be shown, and Sorted drops it.
 * Completing a daily or upgrade offer only marks its element as bought, while promo and free
 * offers have the whole list built anew.
 */
using Pexa.Meta.Models.Shop;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.PresentationModels;

// Creates the elements of each section.
public sealed partial class ShopModuleModel
{
    List<IShopElementBasePresentationModel> CreateElements(ShopType section, CompositeDisposable disposables)
    {
        switch (section)
        {
            case ShopType.DailyShop:
                return Sorted(GetPlayerOffers(section).Select(offer => CreateDailyOffer(offer, disposables)));
            case ShopType.SkinUpgradesShop:
                return Sorted(
                    GetPlayerOffers(section)
                        .Select(offer =>
                            offerModelFactory.CreateUpgradeOffer(
                                offer,
                                new(section, disposables, IsSmall: IsSmall(offer), OnComplete: UpdateOfferState)
                            )
                        )
                );
            case ShopType.CurrenciesShop:
                return Sorted(
                    Mediator
                        .Dispatch(new ShopQuery.GetOffers(section))
                        .Select(offer =>
                            offerModelFactory.CreateResourceOffer(offer, new(section, disposables, IsSmall: true))
                        )
                );
            case ShopType.PromoShop:
                return Sorted(
                    Container
                        .State.Shop.Promos.GetActivePromoOffers(serverTimeProvider)
                        .Select(promo => CreatePromoOffer(promo, disposables))
                );
            case ShopType.FreeShop:
                // Not passed through Sorted, whose ascending order would undo the descending one
                // used for free offers.
                return [.. CreateFreeElements(disposables)];
            default:
                // The empty list makes AddSection leave the section out, so an unknown type costs
                // a log entry and not the whole shop.
                Log.Error($"Cant find models for section {section}");
                return [];
        }
    }

    /// <summary>
    /// OfType removes the nulls, so sorting orders 2, null, 1 become 1, 2. Offers with equal order
    /// keep their sequence.
    /// </summary>
    static List<IShopElementBasePresentationModel> Sorted(IEnumerable<IShopOfferBasePresentationModel?> offers) =>
        [.. offers.OfType<IShopOfferBasePresentationModel>().OrderBy(offer => offer.SortingOrder)];

    static bool IsSmall(ShopOfferModel offer) => offer.Visual?.Layout == OfferLayout.SMALL;

    /// <summary>
    /// The offers that the player has in a daily section. The rule scripts list all that the section can contain; the
    /// player's state has the ids of those that the server has picked for this player.
    /// </summary>
    IEnumerable<ShopOfferModel> GetPlayerOffers(ShopType section)
    {
        var playerSection = Container.State.Shop.GetOffersSection(section);
        if (!playerSection.Exists)
            return [];
        var offers = Mediator.Dispatch(new ShopQuery.GetOffers(section));
        // The join keeps the order of the player's slots and silently drops ids without a matching
        // offer. Slots 7, 3, 9 with offers 3, 7, 8 give 7, 3.
        return playerSection
            .OffersList.Join(offers, slot => slot.Id, offer => offer.Id, (_, offer) => offer)
            .Where(offer => !offer.IsHidden);
    }

    IShopOfferBasePresentationModel? CreateDailyOffer(ShopOfferModel offer, CompositeDisposable disposables)
    {
        const ShopType section = ShopType.DailyShop;
        // Relies on the offer coming from GetPlayerOffers for this same section, which guarantees
        // that the player's state has its id.
        var loot = Container.State.Shop.GetOneTimeOfferById(section, offer.Id)!.Value.Offer.Loot;
        // The checks run in order and the first match decides. Loot with an advertisement never
        // reaches the later ones, even if its placement is not offered and the result is null.
        if (loot.HasAds())
            return IsOffered(loot.AdObject.MetaStateToDto())
                ? offerModelFactory.CreateAdsOffer(offer, section, shopNotificatorUnit, disposables)
                : null;

        var context = new OfferContext(section, disposables, IsSmall: IsSmall(offer), OnComplete: UpdateOfferState);
        if (loot.IsHaveProfileCustomization())
            return offerModelFactory.CreateProfileCustomizationOffer(offer, context);
        if (loot.IsHaveCustomization())
            return offerModelFactory.CreateCustomizationOffer(offer, context);
        // Loot of none of these kinds gives null, so the offer is missing from the list without a
        // log entry.
        return loot.IsHaveHeroShard() ? offerModelFactory.CreateUnlockOffer(offer, context) : null;
    }

    IShopOfferBasePresentationModel? CreatePromoOffer(PromoOffer promo, CompositeDisposable disposables)
    {
        // The pattern covers three cases at once: no generated promo, a promo without an offer,
        // and a hidden offer.
        if (Mediator.Dispatch(new ShopQuery.GeneratePromoOffer(promo.Id))?.Offer is not { IsHidden: false } offer)
            return null;
        var timer = OfferContext.TimerOf(offer, promo.FinishTime.Value);
        return offerModelFactory.CreateOffer(
            offer,
            new(ShopType.PromoShop, disposables, timer, IsSmall(offer), OnComplete: _ => Update())
        );
    }

    IEnumerable<IShopElementBasePresentationModel> CreateFreeElements(CompositeDisposable disposables)
    {
        foreach (
            var offer in Mediator
                .Dispatch(new FreeOfferQuery.GetAvailableFreeOffers())
                .OrderByDescending(offer => offer.SortingOrder)
        )
            yield return offerModelFactory.CreateSubscriptionFreeOffer(offer, disposables, onBuy: () => Update());
        // Comes after the offers, so the promo code entry is last. It also keeps the section in
        // the list when there are no free offers.
        if (Mediator.Dispatch(new ShopQuery.CanUsePromoCode()))
            yield return offerModelFactory.CreatePromoCodeModel();
    }

    // Marks a daily offer as bought. It stays in the list.
    void UpdateOfferState(ShopOfferModel bought)
    {
        // Searches the offers that AddSection has gathered from all sections and takes the first
        // with this id.
        if (_fullOffersListWithoutSlots.Find(offer => offer.ID == bought.Id) is { } found)
            found.SetBought();
        else
            Log.Error($"Cant find or no state for offer with id {bought.Id}");
    }
}
