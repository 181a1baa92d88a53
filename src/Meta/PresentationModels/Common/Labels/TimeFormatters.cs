using Kestro.Networking;
using Kestro.UI.Base;
using static System.FormattableString;

namespace Pexa.Meta.PresentationModels;

/// <summary>Formats the time that a timer has left.</summary>
public sealed class TimeFormatters(ILocalizationProvider localization)
{
    public const string DAYS = "short_days";
    public const string HOURS = "short_hours";
    public const string MINUTES = "short_minutes";
    public const string SECONDS = "short_seconds";

    /// <summary>The two largest units: "2d 5h".</summary>
    public string Default(TimeSpan span) =>
        span.Days >= 1 ? TwoUnits(span.Days, DAYS, span.Hours, HOURS)
        : span.Hours >= 1 ? TwoUnits(span.Hours, HOURS, span.Minutes, MINUTES)
        : TwoUnits(span.Minutes, MINUTES, span.Seconds, SECONDS);

    /// <summary>Minutes and seconds: "75:05".</summary>
    public string Simple(TimeSpan span) => Invariant($"{(int)span.TotalMinutes:00}:{span.Seconds:00}");

    public string OnlySeconds(TimeSpan span) => Invariant($"{(long)Math.Round(span.TotalSeconds)}");

    /// <summary>Returns a formatter that puts a text before the time. The text is translated at once.</summary>
    public TimerLabel.TimeFormatter WithAlias(string alias, TimerLabel.TimeFormatter formatter)
    {
        var text = localization.Get(alias).Value;
        return span => $"{text} {formatter(span)}";
    }

    string TwoUnits(int large, string largeUnit, int small, string smallUnit) =>
        Invariant($"{large}{localization.Get(largeUnit).Value} {small}{localization.Get(smallUnit).Value}");
}

public sealed class TimerLabelServerTimeProvider(IServerTimeProvider serverTime) : ITimerLabelTimeProvider
{
    public DateTime Now() => serverTime.getCurrentServerDateTime();
}
