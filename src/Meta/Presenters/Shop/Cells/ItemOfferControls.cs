/*
 * Fills the cells for goods that are shown on a card: resources, pickups and customizations.
 * ShopOfferResourceControlBase adds the optional name and the card holder to the common offer
 * cell, and leaves the holder to its subclasses, because each takes the card from a different
 * property of its model. Every override calls its base first, so the update runs from the plate
 * and price, through the name, down to the details of the cell.
 */
namespace Pexa.Meta.Presenters.Shop;

public abstract class ShopOfferResourceControlBase<T> : ShopOfferBaseControl<T>
    where T : class, IShopOfferResourceBasePresentationModel
{
    /// <summary>Name of the goods. It is null in cells whose card contains the name.</summary>
    public LabelControl? Header { get; set; }
    public CardHolder Holder { get; set; } = null!;

    protected override void OnModelUpdate(T model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        // The check skips cells without a header, while a model without a name passes null to the
        // label.
        Header?.SetBindingAndSetActive(model.Alias);
    }
}

/// <summary>
/// Doesn't override RarityOf, so the plate takes its colours from the offer or else from the
/// template.
/// </summary>
public sealed class ShopOfferResourceControl : ShopOfferResourceControlBase<ShopOfferResourcePresentationModel>
{
    public ExtendedImage Goods { get; set; } = null!;
    public CurrencyControl Gain { get; set; } = null!;

    [States(ShopOfferResourcePresentationModel.TOKEN_STATE, ShopOfferResourcePresentationModel.DISABLED_STATE)]
    public StateSwitcher GradientLooks { get; set; } = null!;

    protected override void OnModelUpdate(ShopOfferResourcePresentationModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        Holder.SetBindingAndSetActive(model.Card);
        Goods.LoadSpriteByPathAndActive(model.Image);
        Gain.SetBinding(model.Amount);
        GradientLooks.SwitchState(model.GradientState);
        // The handle knows the cell's rectangle only while this model is bound, as the result of
        // Attach is disposed with the bindings. A pooled cell that gets another model would
        // otherwise stay attached to the old one.
        modelBindings.Add(model.CurrencyAnimationHandle.Attach(Rect));
    }
}

public sealed class ShopOfferPickUpControl : ShopOfferResourceControlBase<ShopOfferPickUpPresentationModel>
{
    public LabelControl Kind { get; set; } = null!;

    protected override int? RarityOf(ShopOfferPickUpPresentationModel model) => model.Rarity;

    protected override void OnModelUpdate(ShopOfferPickUpPresentationModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        Kind.SetBinding(model.Caption);
        Holder.SetBinding(model.Card);
    }
}

public sealed class ShopOfferCustomizationControl
    : ShopOfferResourceControlBase<ShopOfferBaseCustomizationPresentationModel>
{
    public LabelControl Kind { get; set; } = null!;

    /// <summary>
    /// For any other model type the cast gives null, and the plate is then painted without a
    /// rarity.
    /// </summary>
    protected override int? RarityOf(ShopOfferBaseCustomizationPresentationModel model) =>
        (model as ShopOfferCustomizationPresentationModel)?.Rarity;

    protected override void OnModelUpdate(
        ShopOfferBaseCustomizationPresentationModel model,
        CompositeDisposable modelBindings
    )
    {
        base.OnModelUpdate(model, modelBindings);
        Kind.SetBinding(model.Caption);
        Holder.SetBinding(model.PoolableModel);
    }
}
