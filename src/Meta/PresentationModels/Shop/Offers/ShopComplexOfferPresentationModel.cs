using Pexa.Meta.Models.Shop;

namespace Pexa.Meta.PresentationModels;

/// <summary>A bundle: its things as cards, beside a picture or one large card. Without either it is a long offer, which is all cards.</summary>
/// <param name="loot">The cards, or rows of them when there are more than a row holds.</param>
public sealed class ShopComplexOfferPresentationModel(
    ShopOfferModel offer,
    OfferPlace place,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought,
    CommonCollectionModel loot,
    int itemsCount,
    IPoolablePresentationModel? previewLoot
) : ShopOfferBasePresentationModel(offer, place, buttons, isBought), IDynamicSizePoolablePresentationModel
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

    /// <summary>As wide as its cards need, and never too narrow for the price.</summary>
    public float GetSize() =>
        IsLong(OfferModel)
            ? Margins + ColumnWidth * Math.Max(itemsCount, 2)
            : Margins + PictureWidth + ColumnWidth * Math.Clamp(itemsCount, 2, ItemsInRow);
}
