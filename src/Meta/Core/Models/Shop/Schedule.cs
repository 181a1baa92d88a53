using System.Globalization;

namespace Pexa.Meta.Models.Shop;

/// <summary>Consecutive periods of equal length, counted from an origin. All times are in milliseconds since
/// 1970.</summary>
public sealed class Schedule
{
    static readonly long EndOfTime = DateTimeOffset.MaxValue.ToUnixTimeMilliseconds();

    readonly long _originMs;

    /// <param name="origin">A date and time, in local time unless it names a time zone. A blank text means
    /// 1970.</param>
    public Schedule(string? origin, long period)
        : this(Parse(origin), period) => Origin = origin;

    /// <param name="period">Length of a period. A length of 0 or below is a mistake in the rules; such a period never
    /// ends.</param>
    public Schedule(long originMs, long period)
    {
        _originMs = originMs;
        Period = period;
        if (IsEndless)
            Log.Error($"A schedule has the period {period} ms, so it never renews. Give it a period above 0.");
    }

    public string? Origin { get; }
    public long Period { get; }

    bool IsEndless => Period <= 0;

    public long GetOriginTime() => _originMs;

    /// <summary>Returns the index of the period that contains this time: 0 for the first period, negative before the
    /// origin.</summary>
    public long CalcPeriodShift(long time)
    {
        if (IsEndless)
            return 0;
        var since = time - _originMs;
        // Division truncates towards zero, so times before the origin are shifted to get a negative index. Periods
        // there are one millisecond longer.
        return since >= 0 ? since / Period : (since - Period) / (Period + 1);
    }

    public bool IsSamePeriod(long time1, long time2) => CalcPeriodShift(time1) == CalcPeriodShift(time2);

    public long CalcPeriodEndedBetween(long time1, long time2) => CalcPeriodShift(time2) - CalcPeriodShift(time1);

    public long CalcCurrentPeriodStart(long time) => _originMs + CalcPeriodShift(time) * Period;

    public long CalcNextPeriodStart(long time) => IsEndless ? EndOfTime : CalcCurrentPeriodStart(time) + Period;

    static long Parse(string? origin) =>
        string.IsNullOrWhiteSpace(origin)
            ? 0
            : DateTime.Parse(origin, CultureInfo.CurrentCulture).ToUniversalTime().GetUnixTimeStampMilliseconds();
}
