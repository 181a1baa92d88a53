namespace Pexa.Meta.PresentationModels;

public enum ButtonType
{
    Undefined = -1,
    Secondary,
    Primary,
    Prestige,
    Red,
}

/// <summary>Position of a button in its row.</summary>
public enum ButtonPosition
{
    Middle,
    Left,
    Right,
}

/// <summary>A button in a list or in the row of a dialog.</summary>
public interface IButtonPresentationModel : IButtonModel, IPoolablePresentationModel
{
    ButtonType ButtonType { get; }
    IReadOnlyReactiveProperty<bool> IsEnabled { get; }
    ButtonPosition ButtonPosition { get; }
    void SetEnabled(bool isEnabled);
}

/// <summary>The button as seen by the row that arranges it: the row sets its position and disposes it.</summary>
public interface ICompleteButtonPresentationModel : IButtonPresentationModel, IDisposable
{
    void SetPosition(ButtonPosition position);
}

public class ButtonPresentationModel(
    ButtonType buttonType,
    ILabelModel? labelModel,
    UiKeyCommand promptButtonKey,
    bool isEnabled = true
) : AlwaysActiveButtonModel(labelModel, promptButtonKey), ICompleteButtonPresentationModel
{
    public const string BUTTON_OK = "button_ok";
    public const string BUTTON_YES = "yes_button";
    public const string CANCEL = "cancel";

    readonly ReactiveProperty<bool> _isEnabled = new(isEnabled);

    public static ButtonPresentationModel OkButton => Primary(BUTTON_OK);
    public static ButtonPresentationModel YesButton => Primary(BUTTON_YES);
    public static ButtonPresentationModel CancelButton => Secondary(CANCEL);

    public ButtonType ButtonType => buttonType;
    public IReadOnlyReactiveProperty<bool> IsEnabled => _isEnabled;
    public ButtonPosition ButtonPosition { get; set; } = ButtonPosition.Right;
    public virtual PoolableComponentType Type => PoolableComponentType.PoolableButton;

    /// <summary>Creates the button that continues. It also answers to the key for that.</summary>
    public static ButtonPresentationModel Primary(string alias) =>
        new(ButtonType.Primary, new LabelModel(alias, true), UiKeyCommand.Continue);

    /// <summary>Creates the button that cancels or goes back. It also answers to the key for that.</summary>
    public static ButtonPresentationModel Secondary(string alias) =>
        new(ButtonType.Secondary, new LabelModel(alias, true), UiKeyCommand.Back);

    public void SetEnabled(bool isEnabled) => _isEnabled.Value = isEnabled;

    public void SetPosition(ButtonPosition position) => ButtonPosition = position;

    public virtual void Dispose() => _isEnabled.Dispose();
}
