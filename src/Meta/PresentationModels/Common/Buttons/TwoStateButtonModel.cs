namespace Pexa.Meta.PresentationModels;

/// <summary>A button that does not click while it is on, like the tab that is open.</summary>
public interface ITwoStateButtonModel : IButtonModel
{
    /// <summary>Emits when the button is pressed while it is on.</summary>
    new IObservable<Unit> OnDisabledClick { get; }
    void SetState(bool state);
}

public sealed class TwoStateButtonModel(string? alias, UiKeyCommand promptButtonKey)
    : ButtonModel(promptButtonKey, alias),
        ITwoStateButtonModel
{
    readonly ReactiveEvent<Unit> _onClickWhileOn = new();
    bool _isOn;

    IObservable<Unit> ITwoStateButtonModel.OnDisabledClick => _onClickWhileOn;

    public void SetState(bool state) => _isOn = state;

    public override void Click()
    {
        if (_isOn)
            _onClickWhileOn.Raise();
        else
            base.Click();
    }
}
