namespace Pexa.Meta.Presenters.Shop;

public sealed class ShopComplexOfferControl : ShopOfferBaseControl<ShopComplexOfferPresentationModel>
{
    /// <summary>Number of rows that fit into the tray at their full size.</summary>
    const float RowsThatFit = 1.55f;
    const float HeaderMargin = 28;

    /// <summary>Width that the sticker of a sale covers of the header's line.</summary>
    const float SaleWidth = 112;

    Vector2 _pictureSize;
    Vector2 _picturePosition;

    public LabelControl Header { get; set; } = null!;
    public ExtendedImage Goods { get; set; } = null!;
    public CardHolder Holder { get; set; } = null!;

    /// <summary>The contents of the offer, if they fit into one row.</summary>
    public CommonCollectionControl Things { get; set; } = null!;

    /// <summary>The contents of the offer, if they take up several rows.</summary>
    public CommonCollectionControl Rows { get; set; } = null!;

    [States("Row", "Rows")]
    public StateSwitcher Arrangement { get; set; } = null!;

    protected override void OnAwake()
    {
        base.OnAwake();
        _pictureSize = Goods.Rect.SizeDelta;
        _picturePosition = Goods.Rect.AnchoredPosition;
    }

    protected override void OnModelUpdate(ShopComplexOfferPresentationModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        IShopOfferBasePresentationModel offer = model;
        Header.SetBindingAndSetActive(model.Alias);
        var header = Header.Object.GetOrAdd<RectTransform>();
        header.OffsetMax = header.OffsetMax with { X = offer.DiscountLabel == null ? -HeaderMargin : -SaleWidth };

        var isInRows = model.Loot.Items is [PoolableScrollContainerModel, ..];
        Things.SetBindingAndSetActive(isInRows ? null : model.Loot);
        Rows.SetBindingAndSetActive(isInRows ? model.Loot : null);

        Arrangement.SwitchState(isInRows ? "Rows" : "Row");
        Rows.Object.GetOrAdd<RectTransform>().Scale = new Vector3(isInRows ? RowsThatFit / model.Loot.Items.Count : 1);

        Holder.SetBindingAndSetActive(model.PreviewLoot);
        Goods.LoadSpriteByPathAndActive(model.PreviewLoot == null ? offer.Visual?.Image : null);
        Goods.Rect.SizeDelta = offer.Visual?.Resolution ?? _pictureSize;
        Goods.Rect.AnchoredPosition = offer.Visual?.Offset ?? _picturePosition;
    }
}
