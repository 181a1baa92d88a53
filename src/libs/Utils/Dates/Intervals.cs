using System.Diagnostics;

namespace Kestro.Utils;

/// <summary>Range of the time of day that includes both ends. It may span midnight.</summary>
public sealed class DayTimeInterval(TimeSpan startTime, TimeSpan endTime)
{
    public TimeSpan StartTime { get; } = WholeSeconds(startTime);
    public TimeSpan EndTime { get; } = WholeSeconds(endTime);

    public bool Include(DateTime time) =>
        StartTime <= EndTime
            ? StartTime <= time.TimeOfDay && time.TimeOfDay <= EndTime
            : StartTime <= time.TimeOfDay || time.TimeOfDay <= EndTime;

    static TimeSpan WholeSeconds(TimeSpan time) => new(time.Hours, time.Minutes, time.Seconds);
}

/// <summary>Divides time into periods of equal length, counted from an origin. All times are Unix
/// milliseconds.</summary>
public sealed class TimeInterval(long period)
{
    public long Period { get; } = period;

    public long CalcPeriodShift(DateTime origin, long time) =>
        Math.DivRem(time - origin.GetUnixTimeStampMilliseconds(), Period) switch
        {
            (var whole, < 0) => whole - 1,
            var (whole, _) => whole,
        };

    public long CalcCurrentPeriodStart(DateTime origin, long time) =>
        origin.GetUnixTimeStampMilliseconds() + Period * CalcPeriodShift(origin, time);

    public long CalcNextPeriodStart(DateTime origin, long time) => CalcCurrentPeriodStart(origin, time) + Period;
}

/// <summary>Measures the duration of a using block.</summary>
public sealed class StopWatchScope : IDisposable
{
    readonly Stopwatch _watch = Stopwatch.StartNew();

    public long Milliseconds => _watch.ElapsedMilliseconds;

    public void Dispose() => _watch.Stop();
}
