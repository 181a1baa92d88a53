namespace Pexa.Meta.Presenters.Common;

/// <summary>Words its hint for a finger or for a key.</summary>
public sealed class HintLabelControl : BaseControl<IHintLabelPresentationModel>
{
    [States("Touch", "Key")]
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        modelBindings.Add(Model.State.Subscribe(Switcher.SwitchState));
}
