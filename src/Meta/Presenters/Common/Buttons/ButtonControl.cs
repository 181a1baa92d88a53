namespace Pexa.Meta.Presenters.Common;

public abstract class BaseButtonControl<T> : BaseControl<T>;

/// <summary>A button that shows the state of its model, and passes clicks on to it.</summary>
public class ButtonControl : BaseButtonControl<IButtonModel>
{
    public Button Button { get; set; } = null!;
    public LabelControl? Title { get; set; }
    public StateSwitcher? Switcher { get; set; }
    public PromptButton? Prompt { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Button.Follow(Model, modelBindings);
        if (Model.LabelModel != null && Title != null)
            modelBindings.Add(Model.LabelModel.Subscribe(Title.SetBinding));
        if (Model.ButtonState != null)
            modelBindings.Add(Model.ButtonState.Subscribe(UpdateVisual));
        Prompt?.SetAliasAndRegisterButton(Model.PromptButtonKey);
        modelBindings.Add(
            Button.PointerWentDown.Where(_ => !Model.ActiveState).Subscribe(_ => Model.OnDisabledClick())
        );
    }

    protected void UpdateVisual(string? visualState)
    {
        if (visualState != null)
            Switcher?.SwitchState(visualState);
    }
}

static class ButtonBindings
{
    /// <summary>Passes clicks on to the model, and lets the button be clicked only while the model is active.</summary>
    public static void Follow(this Button button, IButtonModel model, CompositeDisposable bindings)
    {
        button.Interactable = model.ActiveState;
        bindings.Add(model.ActiveStateObservable.Subscribe(isActive => button.Interactable = isActive));
        bindings.Add(button.Clicked.Subscribe(_ => model.Click()));
    }
}
