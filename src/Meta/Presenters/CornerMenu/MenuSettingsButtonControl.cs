/*
 * Connects a button and its hover detector to a menu model that can be highlighted. Clicks and
 * pointer moves go to the model, and IsHighlighted comes back to drive the state switcher and the
 * prompt icons together. Select only sets the model's highlight, so the picture changes through
 * that same subscription.
 */
namespace Pexa.Meta.Presenters;

public sealed class MenuSettingsButtonControl : BaseControl<IMenuSettingsButtonModel>
{
    public Button Button { get; set; } = null!;

    [States("Default", "Selected")]
    public StateSwitcher Switcher { get; set; } = null!;
    public PromptButtonsSwitcher PromptButtonsSwitcher { get; set; } = null!;
    public HoverDetector HoverDetector { get; set; } = null!;

    public void Select() => Model.SetHighlightState(true);

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // The local keeps the callbacks, and the exit call on disposal, tied to the model bound
        // here, even if Model has changed by then.
        var model = Model;
        modelBindings.Add(Button.Clicked.Subscribe(_ => model.OnClick()));
        modelBindings.Add(
            model.IsHighlighted.Subscribe(isLit =>
            {
                Switcher.SwitchState(isLit ? "Selected" : "Default");
                PromptButtonsSwitcher.Switch(isLit);
            })
        );
        modelBindings.Add(HoverDetector.OnHoverEnter.Subscribe(_ => model.OnHoverEnter()));
        modelBindings.Add(HoverDetector.OnHoverExit.Subscribe(_ => model.OnHoverExit()));
        // A button that vanishes under the pointer isn't told that the pointer has left it.
        modelBindings.Add(Disposable.Create(model.OnHoverExit));
    }
}
