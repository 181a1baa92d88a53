/*
 * Fills the confirmation dialog's header, message and price button from its dialog data, and
 * closes the dialog on a click of that button, through a subscription that ends together with the
 * model's bindings.
 */
namespace Pexa.Meta.Presenters.Shop;

public sealed class RefreshConfirmDialogControl : StaticDialogControl<RefreshConfirmDialogData>
{
    public ButtonWithPriceControl Price { get; set; } = null!;
    public LabelControl Header { get; set; } = null!;
    public LabelControl Message { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(DialogModel.ButtonWithPriceModel.OnClick.Subscribe(_ => CloseOnButtonClick()));
        Price.SetBinding(DialogModel.ButtonWithPriceModel);
        Header.SetBinding(DialogModel.Header);
        Message.SetBinding(DialogModel.Description);
    }
}
