namespace Pexa.Meta.Models.Shop;

/// <param name="Price">Null for what is free or paid with money.</param>
/// <param name="InApp">The store's product, for what is paid with money.</param>
/// <param name="PreviewLoot">Shown in place of the loot.</param>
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

/// <summary>When a promo offer opens by itself.</summary>
public sealed record PopUpSettings(int PopUpId, pexaDTO.PromoTriggerType PopUpTrigger);

public sealed record GeneratePromoOfferResult(ShopOfferModel? Offer);
