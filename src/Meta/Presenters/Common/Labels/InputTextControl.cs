/*
 * Connects an input field with its model in both directions. The field's edits, clicks and loss of
 * selection go to the model, and the model's streams clear, activate or disable the field. On a
 * click or a deselection the model is asked first, and the field follows only if it agrees. What
 * is subscribed during binding is released through modelBindings.
 */
namespace Pexa.Meta.Presenters.Common;

public sealed class InputTextControl : BaseControl<InputTextPresentationModel>
{
    public InputField InputField { get; set; } = null!;
    public StateSwitcher? Switcher { get; set; }
    public string ActiveState { get; set; } = "Active";
    public string InactiveState { get; set; } = "Inactive";

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        InputField.Filter = Model.InputValidate;
        InputField.Content = Model.ContentType;
        InputField.Limit = Model.CharacterLimit;
        modelBindings.Add(InputField.Deselected.Subscribe(_ => OnDeselectInput()));
        modelBindings.Add(InputField.Clicked.Subscribe(_ => OnInputSelect()));
        modelBindings.Add(InputField.Changed.Subscribe(Model.SetValue));
        modelBindings.Add(Model.OnClearText.Subscribe(_ => InputField.Text = ""));
        modelBindings.Add(Model.OnInputState.Subscribe(SetTyping));
        modelBindings.Add(Model.IsActive.Subscribe(SetActive));

        var app = GameHost.Current!.App;
        app.FocusChanged += OnFocusChanged;
        // A plain event isn't released by itself. Without this the app would keep calling a
        // control whose model is gone.
        modelBindings.Add(Disposable.Create(() => app.FocusChanged -= OnFocusChanged));

        InputField.Text = Model.InitValue;
        // Reads the text back from the field, so that the model starts with what the field really
        // holds, even if that differs from InitValue.
        Model.SetValue(InputField.Text);
        // One frame later the field is awake, wherever it is in the view.
        if (Model.ActivateOnBind)
            modelBindings.Add(Streams.NextFrame().Subscribe(_ => InputField.Activate()));
    }

    void SetTyping(bool isTyping)
    {
        if (isTyping)
            InputField.Activate();
        else
            InputField.Deactivate();
    }

    void SetActive(bool isActive)
    {
        InputField.Interactable = isActive;
        Switcher?.SwitchState(isActive ? ActiveState : InactiveState);
    }

    void OnFocusChanged(bool hasFocus)
    {
        // Acts when the app regains focus, not when it loses it, and treats that like a
        // deselection.
        if (hasFocus)
            OnDeselectInput();
    }

    void OnDeselectInput()
    {
        if (Model.DeselectInput())
            InputField.Deactivate();
    }

    void OnInputSelect()
    {
        if (Model.SelectInput())
            InputField.Activate();
    }
}
