namespace Pexa.Meta.Presenters.Dialogs;

/// <summary>Base of dialogs with a price button that pays from the wallet.</summary>
public abstract class CurrencyPopupControl<T> : StaticDialogControl<T>
    where T : CurrencyDialogData
{
    public ButtonWithPriceControl Price { get; set; } = null!;
    public bool CloseOnBuy { get; set; } = true;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        var button = DialogModel.ButtonWithPriceModel;

        // A dialog that is closing must not buy a second time.
        var clicks = CloseOnBuy ? button.OnClick.Take(1) : button.OnClick;
        modelBindings.Add(clicks.Subscribe(_ => Buy()));
        Price.SetBinding(button);
    }

    void Buy()
    {
        DialogModel.Buy();
        if (CloseOnBuy)
            CloseOnButtonClick();
    }
}
