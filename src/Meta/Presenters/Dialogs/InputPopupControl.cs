/*
 * Keeps the typed text in _text and runs each change through the data's validation, which drives
 * the accept button and the Validation state. Accepting sends the text to TryApplyInput: a
 * positive answer closes the popup, a negative one returns the player to the field. Selecting the
 * field moves the window up, and leaving or submitting it moves the window down and may then show
 * the rules. When the view is disabled, the data receives the last text.
 */
namespace Pexa.Meta.Presenters.Dialogs;

/// <summary>Dialog that asks for a line of text. After each change it shows whether the text is valid.</summary>
public sealed class InputPopupControl : StaticDialogControl<InputPopupData>
{
    const string Neutral = "Neutral",
        Positive = "Positive",
        Error = "Error";

    /// <summary>
    /// Set while a model is bound. OnDisabled clears it, so the text is handed over once per
    /// binding.
    /// </summary>
    InputTextPresentationModel? _input;
    string _text = "";

    public LabelControl Title { get; set; } = null!;
    public LabelControl Message { get; set; } = null!;
    public LabelControl SubMessage { get; set; } = null!;
    public ChooseNameWindowAnimator ChooseNameWindowAnimator { get; set; } = null!;
    public InputTextControl Field { get; set; } = null!;
    public PoolableButtonsControl Buttons { get; set; } = null!;

    [States(Neutral, Positive, Error)]
    public StateSwitcher? Validation { get; set; }

    /// <summary>Tooltip that explains which texts are valid.</summary>
    public PexaTooltipTrigger? Rules { get; set; }
    public SceneObject? Leave { get; set; }

    /// <summary>
    /// Empty text never counts as valid, whatever ValidateInput would say about it.
    /// </summary>
    bool IsValid => _text != "" && DialogModel.ValidateInput(_text);

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        var labels = DialogModel.Labels;
        Title.SetBinding(labels.Title);
        Message.SetBindingAndSetActive(labels.ShouldShowMessage ? labels.Message : null);
        ShowSubMessage(labels.SubMessage);
        // Without a validation callback there are no rules to explain, so the trigger is hidden.
        Rules?.Object.Active = DialogModel.Callbacks.OnValidateInput != null;
        Rules?.SetBinding(DialogModel.TooltipData);
        Buttons.SetBinding(DialogModel.PoolableButtonsModel);
        Leave?.Active = DialogModel.ShowLeaveButton;

        var settings = DialogModel.InputField;
        _input = new(
            settings.CharacterLimit,
            settings.InitialValue,
            settings.Validate,
            settings.ContentType,
            activateOnBind: true
        );
        Field.SetBinding(_input);
        modelBindings.Add(_input.OnSelectInput.Subscribe(OnInputSelect));
        modelBindings.Add(_input.CurrentValue.Subscribe(OnValueChange));
        modelBindings.Add(_input);

        // Enter ends the typing, also when the text isn't accepted. Then the player goes on with it at once.
        var refused = Field.InputField.Deselected.SelectMany(_ => Streams.NextFrame()).Where(_ => !IsValid);
        // Validity is checked a frame after the field lost its selection, so valid text leaves it
        // alone. With selectsAll off, the next key adds to the text instead of replacing it.
        modelBindings.Add(refused.Subscribe(_ => Field.InputField.Activate(selectsAll: false)));

        // The field is typed into without a click at first and after a refusal, so it isn't always selected when Enter
        // leaves it.
        modelBindings.Add(Field.InputField.Submitted.Subscribe(_ => ChooseNameWindowAnimator.MoveDown(ExplainRules)));

        // _text is read when the player accepts, not when the popup is bound. Take(1) limits each
        // acceptance to one answer.
        var answers = DialogModel.OnAccept.SelectMany(_ => DialogModel.TryApplyInput(_text).Take(1));
        modelBindings.Add(answers.Subscribe(OnAnswer));
        modelBindings.Add(DialogModel.OnCancel.Subscribe(_ => CloseOnButtonClick()));
    }

    /// <summary>
    /// Replaces the base behaviour of clicking Close: a click beside the window counts as one of
    /// the popup's own buttons.
    /// </summary>
    protected override void BackgroudnCloseClick() => Buttons.ClickCloseButtonWithPriority();

    protected override void OnDisabled()
    {
        // This has to precede the base call, which may finish a running close and so close the
        // data before it has received the text.
        if (_input != null)
            DialogModel.CloseDialogWithCurrentInput(_text);
        _input = null;
        base.OnDisabled();
    }

    void OnValueChange(string text)
    {
        // IsValid reads _text, so the field has to be updated first. For example, "" gives Neutral
        // with accept disabled, while a text that ValidateInput rejects gives Error, also with
        // accept disabled.
        _text = text;
        var isValid = IsValid;
        DialogModel.SetAcceptButtonEnabled(isValid);
        Validation?.SwitchState(
            text == "" ? Neutral
            : isValid ? Positive
            : Error
        );
    }

    void OnInputSelect(bool isSelected)
    {
        ShowSubMessage(DialogModel.Labels.SubMessage);
        if (isSelected)
            ChooseNameWindowAnimator.MoveUp();
        else
            ChooseNameWindowAnimator.MoveDown(ExplainRules);
    }

    void ExplainRules()
    {
        // Called back by the animator after MoveDown, when the popup may already have stopped or
        // the text may have changed, so all conditions are checked here and not by the callers.
        if (IsRunning && _text != "" && !IsValid)
            Rules?.ShowTooltip();
    }

    void OnAnswer(bool isApplied)
    {
        if (isApplied)
        {
            CloseOnButtonClick();
            return;
        }

        // The player can type another text at once.
        _input?.TriggerInputState(true);
        // OnInputSelect puts the regular sub message back, so the failure text is set after the
        // field has been triggered, not before.
        if (DialogModel.Labels.SubMessageFail is { } failure)
        {
            ShowSubMessage(failure);
            Validation?.SwitchState(Error);
        }
    }

    void ShowSubMessage(ILabelModel? message)
    {
        // Null leaves the current sub message as it is; it doesn't hide the label.
        if (message != null)
            SubMessage.SetBinding(message);
    }
}
