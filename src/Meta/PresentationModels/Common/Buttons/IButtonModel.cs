namespace Pexa.Meta.PresentationModels;

/// <summary>Visual states of a button. Views get their names as text.</summary>
public enum ButtonState
{
    White,
    Yellow,
    GreenFramed,
    Red,
    Inactive,
}

public interface IButtonWithState
{
    IObservable<bool> ActiveStateObservable { get; }

    /// <summary>Whether the button can be pressed.</summary>
    bool ActiveState { get; }
    void SetActiveState(bool state);
}

/// <summary>The view reports presses; the owner listens to <see cref="OnClick"/>.</summary>
public interface IButtonModel : IButtonWithState
{
    void Click();

    /// <summary>The view calls this when the button is pressed while it isn't active.</summary>
    void OnDisabledClick();

    /// <summary>Null for a button that never has a text.</summary>
    IReadOnlyReactiveProperty<ILabelModel?>? LabelModel { get; }
    IObservable<Unit> OnClick { get; }
    IObservable<Unit> OnDisabledClickAsObservable { get; }

    /// <summary>Name of the view's visual state. Null for a button that always looks the same.</summary>
    IReadOnlyReactiveProperty<string?>? ButtonState { get; }
    UiKeyCommand PromptButtonKey { get; }
    void SwitchState(string state);
}
