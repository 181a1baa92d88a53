using Engine.UI;

namespace Pexa.Meta.PresentationModels;

/// <summary>A dialog that asks for one line of text.</summary>
/// <param name="acceptButton">The button of the row that is disabled while the text is invalid.</param>
public sealed class InputPopupData(
    InputPopupData.LabelSettings labels,
    InputPopupData.InputFieldSettings inputField,
    IPoolableButtonsPresentationModel poolableButtonsPresentationModel,
    IButtonPresentationModel acceptButton,
    InputPopupData.CallbackSettings callbacks,
    bool backgroundClose = false,
    DialogsQueuePriority dialogsQueuePriority = DialogsQueuePriority.Default
) : DialogData(dialogsQueuePriority, backgroundClose)
{
    public const string TOOTLIP_TITLE = "title_error";
    public const string TOOLTIP_MESSAGE = "check_your_name_message";

    readonly ReactiveEvent<Unit> _onAccept = new();
    readonly ReactiveEvent<Unit> _onCancel = new();

    public override DialogType DialogType => DialogType.InputPopup;
    public LabelSettings Labels => labels;
    public InputFieldSettings InputField { get; private set; } = inputField;
    public IPoolableButtonsPresentationModel PoolableButtonsModel => poolableButtonsPresentationModel;
    public CallbackSettings Callbacks => callbacks;

    /// <summary>True if the box has a way out of the game, because it can't be cancelled.</summary>
    public bool ShowLeaveButton { get; init; }

    public IObservable<Unit> OnAccept => _onAccept;
    public IObservable<Unit> OnCancel => _onCancel;

    /// <summary>Creates the tooltip for a text that was refused.</summary>
    public Func<TooltipData> TooltipData =>
        static () =>
            new DescriptionTooltipData(
                LabelModel.Alias(TOOTLIP_TITLE),
                LabelModel.Alias(TOOLTIP_MESSAGE),
                DescriptionTooltipSizeType.Large
            );

    public void Accept() => _onAccept.Raise();

    public void Cancel() => _onCancel.Raise();

    public void SetAcceptButtonEnabled(bool isEnabled) => acceptButton.SetEnabled(isEnabled);

    public bool ValidateInput(string input) => callbacks.OnValidateInput?.Invoke(input) ?? true;

    /// <summary>Passes the text to <see cref="CallbackSettings.OnAccept"/>,
    /// and emits whether the popup may close.</summary>
    public IObservable<bool> TryApplyInput(string input) =>
        Observable
            .Defer(() => callbacks.OnAccept?.Invoke(input) ?? Observable.Return(new AcceptResult(false)))
            .Do(result => SetAcceptButtonEnabled(!result.BlockButton))
            .Select(result => result.Result);

    /// <summary>The view calls this when it closes. A popup that only makes way for a more urgent one returns with the
    /// same text.</summary>
    public void CloseDialogWithCurrentInput(string text)
    {
        InputField = InputField with { InitialValue = text };
        callbacks.OnDialogCloseWithCurrentInput?.Invoke(text);
    }

    /// <param name="SubMessage">Text below the field.</param>
    /// <param name="SubMessageFail">Text that replaces
    /// <paramref name="SubMessage"/> when the input was refused.</param>
    public sealed record LabelSettings(
        ILabelModel Title,
        ILabelModel? Message,
        ILabelModel? SubMessage = null,
        ILabelModel? SubMessageFail = null,
        bool ShouldShowMessage = true
    )
    {
        public ILabelModel? SubMessageFail { get; set; } = SubMessageFail;

        public void SetSubMessageFail(ILabelModel? labelModel) => SubMessageFail = labelModel;
    }

    /// <param name="Validate">See <see cref="InputValidationHelper"/>.</param>
    public sealed record InputFieldSettings(
        int CharacterLimit,
        string InitialValue,
        TextContent ContentType,
        Func<string, int, char, char>? Validate
    );

    public sealed record CallbackSettings(
        Func<string, IObservable<AcceptResult>?>? OnAccept = null,
        Action? OnCancel = null,
        Func<string, bool>? OnValidateInput = null,
        Action? OnValidateFail = null,
        Action<string>? OnDialogCloseWithCurrentInput = null
    );

    /// <param name="BlockButton">The accept button stays off until the text changes.</param>
    public readonly record struct AcceptResult(bool Result, bool BlockButton)
    {
        public AcceptResult(bool result)
            : this(result, !result) { }
    }
}

/// <summary>Filters for typed characters. Each returns the character to insert, or <see cref="Refused"/>.</summary>
public static class InputValidationHelper
{
    public const char Refused = '\0';

    public static char DummyValidation(string text, int charIndex, char addedChar) => addedChar;

    /// <summary>Turns letters into capitals, and refuses a space at the start.</summary>
    public static char SimpleValidation(string text, int charIndex, char addedChar) =>
        addedChar == ' ' && charIndex == 0 ? Refused : char.ToUpperInvariant(addedChar);

    public static char IntegerValidation(string text, int charIndex, char addedChar) =>
        char.IsDigit(addedChar) ? addedChar : Refused;

    /// <summary>Accepts letters and digits of any script, and spaces except at the start.</summary>
    public static char Alphanumeric(string text, int charIndex, char addedChar) =>
        char.IsLetterOrDigit(addedChar) || (addedChar == ' ' && charIndex > 0) ? addedChar : Refused;
}
