/*
 * Holds what the lobby's fight button shows and passes on its clicks. A click only raises OnClick
 * and leaves the state alone; the owner reacts and calls SetState, from which the prompt key
 * follows.
 */
namespace Pexa.Meta.PresentationModels;

public enum FightButtonState
{
    Play,
    Cancel,
    Ready,
    Unready,
}

public interface IFightButtonPresentationModel
{
    IReadOnlyReactiveProperty<FightButtonState> State { get; }
    IObservable<(UiKeyCommand Key, BottomPanelHintInfo? Hint)> PromptButtonKey { get; }

    void Click();
    void SetState(FightButtonState state);
}

public sealed class FightButtonPresentationModel : IFightButtonPresentationModel, IDisposable
{
    readonly ReactiveEvent<Unit> _onClick = new();
    /// <summary>
    /// Starts as Play, the enum's first value, until SetState is called.
    /// </summary>
    readonly ReactiveProperty<FightButtonState> _state = new();

    public IObservable<Unit> OnClick => _onClick;
    public IReadOnlyReactiveProperty<FightButtonState> State => _state;
    public IObservable<(UiKeyCommand Key, BottomPanelHintInfo? Hint)> PromptButtonKey => _state.Select(KeyOf);

    public void Click() => _onClick.Raise();

    public void SetState(FightButtonState state) => _state.Value = state;

    public void Dispose() => _state.Dispose();

    /// <summary>
    /// Play and Ready share the Continue key without a hint; Cancel and Unready share Back with a
    /// keyboard-only hint. A new state needs its own arm here, or PromptButtonKey fails with the
    /// exception.
    /// </summary>
    static (UiKeyCommand, BottomPanelHintInfo?) KeyOf(FightButtonState state) =>
        state switch
        {
            FightButtonState.Play or FightButtonState.Ready => (UiKeyCommand.Continue, null),
            FightButtonState.Cancel => (UiKeyCommand.Back, new("cancel", ShowBottomPanelHintType.OnlyKeyboard)),
            FightButtonState.Unready => (UiKeyCommand.Back, new("unready", ShowBottomPanelHintType.OnlyKeyboard)),
            _ => throw new ArgumentOutOfRangeException(nameof(state)),
        };
}
