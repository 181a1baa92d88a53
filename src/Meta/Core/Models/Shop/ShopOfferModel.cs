namespace Pexa.Meta.Models.Shop;

/// <param name="Price">The price in a currency of the game; null if the offer is free or paid with money.</param>
/// <param name="InApp">The id of the product in the store, if the offer is paid with money.</param>
/// <param name="PreviewLoot">Loot that is shown instead of the real loot.</param>
public sealed record ShopOfferModel(
    int Id,
    pexaDTO.Currency? Price,
    pexaDTO.Loot Loot,
    ShopOfferVisual? Visual,
    int SortingOrder,
    string? Alias,
    string? InApp,
    int? PromoOfferGroup,
    PopUpSettings? PopUpSettings,
    pexaDTO.Loot? PreviewLoot,
    float? Profit,
    bool IsHidden,
    string? Discount
) : IProduct
{
    public string? OfferInApp => InApp;
    public bool HasInApp => !string.IsNullOrWhiteSpace(InApp);
}

public readonly record struct ShopOfferFlag(bool Popular, bool BestPrice);

/// <summary>When the window of a promo offer opens by itself.</summary>
public sealed record PopUpSettings(int PopUpId, pexaDTO.PromoTriggerType PopUpTrigger);

public sealed record GeneratePromoOfferResult(ShopOfferModel? Offer);
