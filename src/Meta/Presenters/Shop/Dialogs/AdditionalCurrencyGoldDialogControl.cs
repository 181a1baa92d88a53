/*
 * Fills the popup that tells the player how much of a currency is missing, and logs that it was
 * shown.
 */
using Pexa.Meta.Platform.Analytics;

namespace Pexa.Meta.Presenters.Shop;

public sealed class AdditionalCurrencyGoldDialogControl : CurrencyPopupControl<AdditionalCurrencyDialogData>
{
    IEventLogger? _logger;

    public LabelControl Message { get; set; } = null!;
    public ExtendedImage Goods { get; set; } = null!;
    public CurrencyControl Missing { get; set; } = null!;

    /// <summary>
    /// The logger is optional, and without one the popup works the same but logs nothing.
    /// </summary>
    public void SetDependency(IEventLogger? logger = null) => _logger = logger;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        var missing = DialogModel.Missing;
        Message.SetBinding(DialogModel.NeededAmount);
        Missing.SetBinding(missing);
        Goods.LoadSpriteByPath(missing.Settings.BigIcon);
        // Sent on every model update, whether or not the player then buys.
        _logger?.AddLoggerEvent("SHOW_OFFER", DialogModel.LogData);
    }
}
