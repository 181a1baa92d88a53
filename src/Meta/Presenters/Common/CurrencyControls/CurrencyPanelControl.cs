/*
 * Binds the wallet's entries, applies the model's visual state and passes clicks on the shop
 * button to the model.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>The wallet, and the button that opens the shop.</summary>
public sealed class CurrencyPanelControl : BaseControl<CurrencyPanelPresentationModel>
{
    public CommonCollectionControl Purses { get; set; } = null!;

    [States("All", "Currency")]
    public StateSwitcher Switcher { get; set; } = null!;
    public Button Store { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Purses.SetBinding(Model.CurrencyCollection);
        // The model's state is used unchanged as a state name, so it has to match one declared on
        // Switcher.
        Switcher.SwitchState(Model.State);
        modelBindings.Add(Store.Clicked.Subscribe(_ => Model.Store()));
    }
}
