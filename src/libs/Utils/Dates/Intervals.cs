using System.Diagnostics;

namespace Kestro.Utils;

/// <summary>A time of day from start to end, both included. It may pass midnight.</summary>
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

/// <summary>Periods of a length in milliseconds, one after another, counted from an origin. Times are Unix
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

/// <summary>Measures a block: made at its start, disposed at its end.</summary>
public sealed class StopWatchScope : IDisposable
{
    readonly Stopwatch _watch = Stopwatch.StartNew();

    public long Milliseconds => _watch.ElapsedMilliseconds;

    public void Dispose() => _watch.Stop();
}
