/*
 * Starts a countdown to the model's end time. The format is picked at binding from the custom
 * formatter, the default one and the model's alias, and the time comes from the injected provider,
 * so SetDependency must run before a model is bound.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>The countdown label of the menus.</summary>
public sealed class PexaTimerLabel : TimerLabel;

public sealed class TimerLabelControl : BaseControl<ITimerLabelModel>
{
    ITimerLabelTimeProvider _timerLabelTimeProvider = null!;
    TimeFormatters _timeFormatters = null!;
    TimerLabel.TimeFormatter? _customFormatter;

    public PexaTimerLabel TimerLabel { get; set; } = null!;

    public void SetDependency(ITimerLabelTimeProvider timerLabelTimeProvider, TimeFormatters timeFormatters)
    {
        _timerLabelTimeProvider = timerLabelTimeProvider;
        _timeFormatters = timeFormatters;
    }

    /// <summary>Sets the format of the countdown. It applies when the next model is bound.</summary>
    public void SetCustomFormatter(TimerLabel.TimeFormatter formatter) => _customFormatter = formatter;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        var formatter = _customFormatter ?? _timeFormatters.Default;
        // The alias doesn't replace the formatter chosen above but is combined with it, so a
        // custom format still counts.
        if (!string.IsNullOrEmpty(Model.Alias))
            formatter = _timeFormatters.WithAlias(Model.Alias, formatter);
        TimerLabel.ShowTimerToDate(Model.EndTimer, formatter, _timerLabelTimeProvider);
    }
}
