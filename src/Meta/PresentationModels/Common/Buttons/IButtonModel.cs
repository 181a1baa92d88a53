namespace Pexa.Meta.PresentationModels;

/// <summary>The looks of a button; views get their names.</summary>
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

    /// <summary>Whether it can be pressed.</summary>
    bool ActiveState { get; }
    void SetActiveState(bool state);
}

/// <summary>The view reports presses; the owner listens to <see cref="OnClick"/>.</summary>
public interface IButtonModel : IButtonWithState
{
    void Click();

    /// <summary>A press while the button is not active.</summary>
    void OnDisabledClick();

    /// <summary>Null for a button that never has a text.</summary>
    IReadOnlyReactiveProperty<ILabelModel?>? LabelModel { get; }
    IObservable<Unit> OnClick { get; }
    IObservable<Unit> OnDisabledClickAsObservable { get; }

    /// <summary>The name of a state of the view; null for a button that has one look only.</summary>
    IReadOnlyReactiveProperty<string?>? ButtonState { get; }
    UiKeyCommand PromptButtonKey { get; }
    void SwitchState(string state);
}
