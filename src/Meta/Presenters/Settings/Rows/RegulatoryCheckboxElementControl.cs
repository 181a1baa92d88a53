/*
 * A settings row for an on/off value, switched by a click or, while the row is selected, by the
 * Continue key. The model's ReactiveValue then changes the look and plays the sound.
 */
namespace Pexa.Meta.Presenters.Settings;

public sealed class RegulatoryCheckboxElementControl
    : RegulatoryElementControl<RegulatoryCheckboxElementPresentationModel>
{
    public Button Touchzone { get; set; } = null!;
    public StateSwitcher Looks { get; set; } = null!;

    protected override void Bind(RegulatoryCheckboxElementPresentationModel model, CompositeDisposable bindings)
    {
        bindings.Add(model.ReactiveValue.Subscribe(_ => Looks.SwitchState(model.State)));
        bindings.Add(ClickAtChanges());
        bindings.Add(Touchzone.Clicked.Subscribe(_ => model.SwitchValue()));
        bindings.Add(WhileSelected(UiKeyCommand.Continue).Subscribe(_ => model.SwitchValue()));
    }
}
