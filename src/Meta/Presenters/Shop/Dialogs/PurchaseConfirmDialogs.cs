/*
 * Holds the dialogs that show what is about to be bought, with its price. The customization and
 * resource dialogs inherit price and header from BasePurchaseConfirmDialog and add their own
 * picture after calling it. The dialog for complex offers stands apart and binds everything
 * itself.
 */
namespace Pexa.Meta.Presenters.Shop;

/// <summary>
/// Base of the dialogs that ask before a purchase. They don't close when the player buys: the code that opened the
/// dialog closes it once the server has agreed.
/// </summary>
public abstract class BasePurchaseConfirmDialog<T> : StaticDialogControl<T>
    where T : BasePurchaseConfirmData
{
    public ButtonWithPriceControl Price { get; set; } = null!;
    public LabelControl Header { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Price.SetBinding(DialogModel.ButtonWithPriceModel);
        Header.SetBinding(DialogModel.LabelModel);
    }
}

/// <summary>
/// Shows the item on a card, so the picture comes from the card's model and not from a path.
/// </summary>
public sealed class PurchaseCustomizationConfirmDialog : BasePurchaseConfirmDialog<PurchaseConfirmCustomizationData>
{
    public CardHolder Holder { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Holder.SetBinding(DialogModel.Model);
    }
}

public sealed class PurchaseResourceConfirmDialog : BasePurchaseConfirmDialog<PurchaseConfirmResourceData>
{
    public ExtendedImage Goods { get; set; } = null!;
    public CurrencyControl Gain { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        var currency = DialogModel.CurrencyModel;
        // The offer's own image wins, and a null or empty path falls back to the currency's big
        // icon. The icon is thus the picture for offers that set none.
        Goods.LoadSpriteByPath(
            string.IsNullOrEmpty(DialogModel.ImagePath) ? currency.Settings.BigIcon : DialogModel.ImagePath
        );
        Gain.SetBinding(currency);
    }
}

/// <summary>
/// Takes price and header from other properties than the base dialog does, so a change to
/// BasePurchaseConfirmDialog doesn't reach it.
/// </summary>
public sealed class PurchaseComplexOfferDialogControl : StaticDialogControl<PurchaseConfirmComplexOfferPopupData>
{
    public ButtonWithPriceControl Price { get; set; } = null!;
    public LabelControl Header { get; set; } = null!;
    public LabelControl Message { get; set; } = null!;
    public ExtendedImage Goods { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Header.SetBinding(DialogModel.Alias);
        Message.SetBinding(DialogModel.BodyAlias);
        Price.SetBinding(DialogModel.PriceButton);
        // There is no currency to fall back to here, so without a path no sprite is loaded and the
        // image is left as it is.
        if (!string.IsNullOrEmpty(DialogModel.ImagePath))
            Goods.LoadSpriteByPath(DialogModel.ImagePath);
    }
}
