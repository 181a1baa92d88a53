namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows a hint that is worded either for touch or for keys.</summary>
public sealed class HintLabelControl : BaseControl<IHintLabelPresentationModel>
{
    [States("Touch", "Key")]
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        modelBindings.Add(Model.State.Subscribe(Switcher.SwitchState));
}
