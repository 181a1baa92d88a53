/*
 * Holds the two bases for button models: ButtonModel, whose label, state and activity can change,
 * and AlwaysActiveButtonModel, where they are fixed unless a subclass adds more. A press comes in
 * through Click or OnDisabledClick and goes out through the matching observable. Neither method
 * looks at ActiveState, so the caller decides which one to call.
 */
namespace Pexa.Meta.PresentationModels;

public class ButtonModel(
    ILabelModel? labelModel,
    UiKeyCommand promptButtonKey = UiKeyCommand.Empty,
    string? buttonState = null
) : IButtonModel
{
    readonly ReactiveProperty<ILabelModel?> _label = new(labelModel);
    readonly ReactiveEvent<Unit> _onClick = new();
    readonly ReactiveEvent<Unit> _onDisabledClick = new();
    readonly ReactiveProperty<string?> _buttonState = new(buttonState);
    readonly ReactiveEvent<bool> _onActiveState = new();

    /// <summary>
    /// A null or empty alias gives a button without a label, and aliasParams are then ignored.
    /// </summary>
    public ButtonModel(
        UiKeyCommand promptButtonKey = UiKeyCommand.Empty,
        string? alias = null,
        string? buttonState = null,
        params string[]? aliasParams
    )
        : this(
            string.IsNullOrEmpty(alias) ? null : new LabelModel(alias, true, aliasParams),
            promptButtonKey,
            buttonState
        ) { }

    public ButtonModel(ILabelModel? labelModel, UiKeyCommand promptButtonKey, ButtonState buttonState)
        : this(labelModel, promptButtonKey, buttonState.ToString()) { }

    public IReadOnlyReactiveProperty<ILabelModel?> LabelModel => _label;
    public IObservable<Unit> OnClick => _onClick;
    public IObservable<Unit> OnDisabledClickAsObservable => _onDisabledClick;
    public IReadOnlyReactiveProperty<string?> ButtonState => _buttonState;
    public UiKeyCommand PromptButtonKey => promptButtonKey;

    /// <summary>Emits at every call of <see cref="SetActiveState"/>, but not on subscription.</summary>
    public IObservable<bool> ActiveStateObservable => _onActiveState;
    /// <summary>
    /// The protected setter lets a subclass choose the first value without raising an event.
    /// </summary>
    public bool ActiveState { get; protected set; } = true;

    /// <summary>
    /// A subclass can put a condition in front of the click by overriding this and calling
    /// InvokeClickAction once it is met, as ButtonWithPriceModel does.
    /// </summary>
    public virtual void Click() => InvokeClickAction();

    /// <summary>Raises <see cref="OnClick"/> directly, even if a subclass has overridden <see cref="Click"/>.</summary>
    public void InvokeClickAction() => _onClick.Raise();

    public virtual void OnDisabledClick() => _onDisabledClick.Raise();

    public virtual void SwitchState(string state) => _buttonState.Value = state;

    public void UpdateLabel(ILabelModel? label) => _label.Value = label;

    public virtual void SetActiveState(bool state)
    {
        // Raised before the property changes, so a subscriber must use the emitted value;
        // ActiveState still has the old one.
        _onActiveState.Raise(state);
        ActiveState = state;
    }
}

/// <summary>Base of the buttons that cannot be switched off.</summary>
public abstract class AlwaysActiveButtonModel(ILabelModel? labelModel, UiKeyCommand promptButtonKey) : IButtonModel
{
    readonly ReactiveEvent<Unit> _onClick = new();
    readonly ReactiveEvent<Unit> _onDisabledClick = new();

    public IReadOnlyReactiveProperty<ILabelModel?> LabelModel { get; } = new ReactiveProperty<ILabelModel?>(labelModel);
    public IObservable<Unit> OnClick => _onClick;
    public IObservable<Unit> OnDisabledClickAsObservable => _onDisabledClick;
    public virtual IReadOnlyReactiveProperty<string?>? ButtonState => null;
    public UiKeyCommand PromptButtonKey => promptButtonKey;
    /// <summary>
    /// Emits true once to each subscriber and then completes, as the value cannot change.
    /// </summary>
    public IObservable<bool> ActiveStateObservable => Observable.Return(true);
    public bool ActiveState => true;

    public virtual void Click() => _onClick.Raise();

    public void OnDisabledClick() => _onDisabledClick.Raise();

    /// <summary>
    /// Does nothing because ButtonState is null here. A subclass that has states overrides both.
    /// </summary>
    public virtual void SwitchState(string state) { }

    /// <summary>
    /// Leaves the button active and only logs an error.
    /// </summary>
    public void SetActiveState(bool state) => Log.Error("Unhandled method");
}
