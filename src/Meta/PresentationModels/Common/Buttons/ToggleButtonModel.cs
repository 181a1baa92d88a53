/*
 * Holds an on/off value beside a visual state, both as reactive properties that outside code can
 * observe but not write directly.
 */
namespace Pexa.Meta.PresentationModels;

public interface IToggleButtonModel : IButtonModel
{
    IReadOnlyReactiveProperty<bool> Value { get; }
}

/// <summary>Flips its value at each click, before the subscribers hear of the click.</summary>
public sealed class ToggleButtonModel(
    bool initialValue,
    ILabelModel? labelModel = null,
    UiKeyCommand promptButtonKey = UiKeyCommand.Empty,
    string? buttonState = null
) : AlwaysActiveButtonModel(labelModel, promptButtonKey), IToggleButtonModel
{
    readonly ReactiveProperty<string?> _buttonState = new(buttonState);
    readonly ReactiveProperty<bool> _value = new(initialValue);

    public IReadOnlyReactiveProperty<bool> Value => _value;
    public override IReadOnlyReactiveProperty<string?> ButtonState => _buttonState;

    public override void Click()
    {
        _value.Value = !_value.Value;
        base.Click();
    }

    /// <summary>
    /// Independent of the value: flipping it writes nothing here, so an owner that wants different
    /// looks for on and off switches the state itself.
    /// </summary>
    public override void SwitchState(string state) => _buttonState.Value = state;
}
