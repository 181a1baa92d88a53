using Pexa.Meta.Presenters.Cards;

namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>
/// Dialog that offers an upgrade: it shows the hero's card as it is and as it would be, and the price.
/// </summary>
public sealed class UpgradePopupControl : CurrencyPopupControl<UpgradeDialogData>
{
    public LabelControl Header { get; set; } = null!;
    public LabelControl Message { get; set; } = null!;
    public HeroCardControl Now { get; set; } = null!;
    public HeroCardControl Next { get; set; } = null!;

    [States(UpgradeDialogData.COMMON_STATE, UpgradeDialogData.PRESTIGE_STATE)]
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Header.SetBinding(DialogModel.HeaderModel);
        Message.SetBinding(DialogModel.LabelModel);
        Now.SetBinding(DialogModel.CurrentCard);
        Next.SetBinding(DialogModel.NextCard);
        Switcher.SwitchState(DialogModel.State);
    }
}
