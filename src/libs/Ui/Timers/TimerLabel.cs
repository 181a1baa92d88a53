/*
 * Turns the time left until an end date into text for Label. ShowTimerToDate starts the countdown,
 * and OnFrame feeds the frame time to an UpdateTimerSync, which calls UpdateByTimer back in each
 * new second. A null _timer means that nothing is counting.
 */
namespace Kestro.UI.Base;

/// <summary>A label that counts down to a moment and updates once a second. The caller provides the format.</summary>
public class TimerLabel : SceneBehaviour, IUpdateTimerTarget
{
    public delegate string TimeFormatter(TimeSpan remaining);

    UpdateTimerSync? _timer;
    DateTime _endDate;
    TimeFormatter _formatter = null!;
    ITimerLabelTimeProvider _timeProvider = null!;

    public TextWrapperBase Label { get; set; } = null!;

    /// <summary>Raised once, after zero was shown.</summary>
    public event Action? OnTimerExpired;

    public Color color
    {
        get => Label.Color;
        set => Label.Color = value;
    }

    public void ShowTimerToDate(DateTime end, TimeFormatter formatter, ITimerLabelTimeProvider timeProvider)
    {
        _endDate = end;
        _formatter = formatter;
        _timeProvider = timeProvider;
        // Must exist before the first update, which clears it again if the date has already
        // passed.
        _timer = new UpdateTimerSync(this);
        UpdateByTimer();
    }

    public void StopTimer() => _timer = null;

    public void SetAlias(string alias) => Label.Alias = alias;

    public void SetText(string text) => Label.Text = text;

    public void UpdateByTimer()
    {
        // Exactly zero still counts as running; only a negative rest ends the countdown, and the
        // formatter then gets zero instead.
        var remaining = _endDate - _timeProvider.Now();
        if (remaining >= TimeSpan.Zero)
        {
            SetText(_formatter(remaining));
            return;
        }
        // Cleared before the event, so that a handler can start the next countdown.
        _timer = null;
        SetText(_formatter(TimeSpan.Zero));
        OnTimerExpired.InvokeSafe();
    }

    protected override void OnFrame(in FrameTime time) => _timer?.Update((float)time.Elapsed);
}
