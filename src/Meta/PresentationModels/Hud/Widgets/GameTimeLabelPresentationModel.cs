/*
 * Turns the round's time into text for the timer label, and holds the timer's look and the alias
 * of the hurry-up notice. UpdateTime can be called as often as the time changes, because it
 * publishes a new text only when the whole second differs. The look is set separately through
 * UpdateState and doesn't depend on the time.
 */
using Engine.Entities;

namespace Pexa.Meta.PresentationModels;

public enum GameTimerState
{
    Default,
    Red,
    Hidden,
}

public interface IGameTimeLabelPresentationModel
{
    /// <summary>Minutes and seconds, such as "02:05".</summary>
    IReadOnlyReactiveProperty<FixedString32> Timer { get; }
    IReadOnlyReactiveProperty<GameTimerState> TimerState { get; }
    void UpdateState(GameTimerState state);
    void UpdateTime(float totalSeconds);
}

public sealed class GameTimeLabelPresentationModel : IGameTimeLabelPresentationModel, IDisposable
{
    readonly ReactiveProperty<FixedString32> _timer = new();
    readonly ReactiveProperty<GameTimerState> _timerState = new();
    /// <summary>
    /// The second shown last. It is null until the constructor's first update, so that a start at 0
    /// still produces "00:00".
    /// </summary>
    int? _seconds;

    public GameTimeLabelPresentationModel(float initSeconds) => UpdateTime(initSeconds);

    public IReadOnlyReactiveProperty<FixedString32> Timer => _timer;
    public IReadOnlyReactiveProperty<GameTimerState> TimerState => _timerState;

    public void UpdateState(GameTimerState state) => _timerState.Value = state;

    public void UpdateTime(float totalSeconds)
    {
        // Drops the fraction, so 125.9 becomes 125 and shows "02:05". Leaving early for an equal
        // second avoids building the same string again.
        var seconds = (int)totalSeconds;
        if (seconds == _seconds)
            return;
        _seconds = seconds;
        // Minutes are padded to two digits but not limited to them: 6000 seconds gives "100:00".
        _timer.Value = new FixedString32($"{seconds / 60:00}:{seconds % 60:00}");
    }

    public void Dispose() => _timer.Dispose();
}

public interface IHurryUpLabelPresentationModel
{
    IReadOnlyReactiveProperty<FixedString32> Alias { get; }
}

public sealed class HurryUpLabelPresentationModel : IHurryUpLabelPresentationModel
{
    readonly ReactiveProperty<FixedString32> _alias = new();

    public IReadOnlyReactiveProperty<FixedString32> Alias => _alias;

    public void UpdateText(FixedString32 multiplierNotificationText) => _alias.Value = multiplierNotificationText;
}
