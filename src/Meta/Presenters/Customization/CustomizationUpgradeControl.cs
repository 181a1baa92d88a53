/*
 * Shows the upgrade button of an item in the visual state that the model reports, and pops up a
 * tooltip when the model sends one. Each new state switches the look and then subscribes to the
 * button model afresh.
 */
namespace Pexa.Meta.Presenters.Modules.Customization;

public sealed class CustomizationUpgradeControl : BaseControl<ICustomizationUpgradeModel>
{
    [States(typeof(VisualStateUpgrade))]
    public StateSwitcher Switcher { get; set; } = null!;
    public ButtonWithPriceControl UpgradeButton { get; set; } = null!;
    public PexaTooltipTrigger Reason { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Assigning to a SerialDisposable disposes what it held before, so one button subscription
        // is alive at a time, however often the state changes. Being in modelBindings, the last
        // one ends with the binding.
        var buttons = new SerialDisposable();
        modelBindings.Add(buttons);
        modelBindings.Add(
            Model.VisualState.Subscribe(state =>
            {
                Switcher.SwitchState(state);
                buttons.Disposable = Model.ButtonModel.Subscribe(UpgradeButton.SetBinding);
            })
        );
        modelBindings.Add(
            Model.ShowTooltip.Subscribe(tooltip =>
            {
                Reason.SetBinding(() => tooltip);
                Reason.ShowTooltip();
            })
        );
    }
}
