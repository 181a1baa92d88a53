/*
 * Switches two optional frames from a selection model and sends clicks and pointer moves back to
 * it. The hover half needs a model that also implements IHoverModel.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows frames around something that is selected, or that the pointer is over.</summary>
public sealed class SelectionControl : BaseControl<ISelectionModel>
{
    public SceneObject? Selector { get; set; }
    public SceneObject? Hover { get; set; }
    public Button? Button { get; set; }
    public HoverDetector? HoverDetector { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        modelBindings.Add(Model.OnSelection.Subscribe(isOn => Selector?.Active = isOn));
        if (Button != null)
            modelBindings.Add(Button.Clicked.Subscribe(_ => Model.OnClick()));
        // With a plain selection model only the selection frame is driven, and Hover stays as it
        // is.
        if (Model is not IHoverModel hover)
            return;
        modelBindings.Add(hover.OnHover.Subscribe(isOn => Hover?.Active = isOn));
        if (HoverDetector == null)
            return;
        modelBindings.Add(HoverDetector.OnHoverEnter.Subscribe(_ => hover.OnHoverEnter()));
        modelBindings.Add(HoverDetector.OnHoverExit.Subscribe(_ => hover.OnHoverExit()));
    }

    protected override void OnUnbind()
    {
        // After unbinding no stream turns the frames off any more, so a lit one would stay lit.
        Selector?.Active = false;
        Hover?.Active = false;
    }
}
