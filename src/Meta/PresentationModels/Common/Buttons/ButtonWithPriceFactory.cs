/*
 * Builds the button that shows what a shop offer costs. An offer with an InApp id gets the store's
 * price through mediator queries; any other gets a price in the game's currencies. In both cases a
 * bought offer gives an inactive button in the Purchased state.
 */
using Pexa.Meta.Models.Shop;

namespace Pexa.Meta.PresentationModels;

public interface IShopOfferButtonWithPriceFactory
{
    /// <summary>Creates the button with an offer's price. The button doesn't check the
    /// wallet; the dialog that it opens does.</summary>
    IButtonWithPriceState CreateOfferButton(ShopOfferModel offerModel, UiKeyCommand keyCommand, bool isBought);
}

public sealed class ButtonWithPriceFactory(
    IMediator mediator,
    IReadOnlyStateContainer<Player> container,
    IMetaNavigator metaNavigator
) : IShopOfferButtonWithPriceFactory
{
    public IButtonWithPriceState CreateOfferButton(ShopOfferModel offerModel, UiKeyCommand keyCommand, bool isBought)
    {
        // InApp wins over Price if an offer has both. The keyCommand doesn't reach such a button,
        // which gets the empty key.
        if (!string.IsNullOrEmpty(offerModel.InApp))
            return CreateInAppButton(offerModel, isBought);
        // An offer without a price gives an empty list, while the state is still Price.
        pexaDTO.Currency[] price = offerModel.Price == null ? [] : [offerModel.Price];
        var visualState = isBought ? PriceVisualState.Purchased : PriceVisualState.Price;
        return new ButtonWithPriceModel(
            price,
            keyCommand,
            mediator,
            container,
            metaNavigator,
            null,
            visualState,
            activeState: !isBought,
            checkWalletOnBuy: false
        );
    }

    ButtonWithInAppPriceModel CreateInAppButton(ShopOfferModel offer, bool isBought)
    {
        var price = mediator.Dispatch(new PaymentsQuery.GetInAppPrice(offer.InApp!));
        var isOnSale = offer.Visual?.StrikePrice == true;
        // The old price needs both the strike-through and a Profit. With the first alone, the
        // button looks like a sale but has no old price.
        var oldPrice =
            isOnSale && offer.Profit is { } profit
                ? mediator.Dispatch(new PaymentsQuery.GetOfferOldPrice(price, profit))
                : null;
        // The order matters: a bought offer shows as purchased even while it is on sale.
        var visualState =
            isBought ? PriceVisualState.Purchased
            : isOnSale ? PriceVisualState.PriceWithSale
            : PriceVisualState.CurrencyReal;
        return new ButtonWithInAppPriceModel(UiKeyCommand.Empty, price, oldPrice, activeState: !isBought, visualState);
    }
}
