using Pexa.Meta.Models.Shop;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// An offer that sells several items at once. They are shown as cards, next to a picture or one large card. An offer
/// with neither is a "long offer", which has only the cards.
/// </summary>
/// <param name="loot">The cards, or rows of cards if there are more than fit in one row.</param>
public sealed class ShopComplexOfferPresentationModel(
    ShopOfferModel offer,
    OfferContext context,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought,
    CommonCollectionModel loot,
    int itemsCount,
    IPoolablePresentationModel? previewLoot
) : ShopOfferBasePresentationModel(offer, context, buttons, isBought), IDynamicSizePoolablePresentationModel
{
    public const int ItemsInRow = 4;
    const float PictureWidth = 296;
    const float ColumnWidth = 144;
    const float Margins = 32;

    public override PoolableComponentType Type =>
        IsLong(OfferModel) ? PoolableComponentType.ShopLongOffer : PoolableComponentType.ShopComplexOffer;
    public LabelModel? Alias => OfferModel.Title();
    public CommonCollectionModel Loot => loot;
    public int ItemsCount => itemsCount;
    public IPoolablePresentationModel? PreviewLoot => previewLoot;

    public static bool IsLong(ShopOfferModel offer) =>
        offer.PreviewLoot == null && string.IsNullOrEmpty(offer.Visual?.Image);

    /// <summary>
    /// The width of the offer. It depends on the number of cards, and always leaves room for the price.
    /// </summary>
    public float GetSize() =>
        IsLong(OfferModel)
            ? Margins + ColumnWidth * Math.Max(itemsCount, 2)
            : Margins + PictureWidth + ColumnWidth * Math.Clamp(itemsCount, 2, ItemsInRow);
}
