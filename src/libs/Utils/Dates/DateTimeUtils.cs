using System.Globalization;

namespace Kestro.Utils;

public static class DateTimeUtils
{
    /// <summary>Format of dates in file names.</summary>
    public const string DATE_TIME_FORMAT = "yyyy-MM-dd_HH-mm-ss";

    public static string currentTimeAsString => DateTime.Now.ToString(DATE_TIME_FORMAT, CultureInfo.InvariantCulture);

    public static DateTime GetOriginUnixDateTime() => DateTime.UnixEpoch;

    public static DateTime GetUnixDateTimeFromTicks(long ticks) => DateTime.UnixEpoch.AddTicks(ticks);

    /// <summary>Converts Unix milliseconds to a date, rounded to whole milliseconds.</summary>
    public static DateTime GetUnixDateTimeFromMilliseconds(double milliseconds) =>
        DateTime.UnixEpoch.AddMilliseconds(Math.Round(milliseconds, MidpointRounding.AwayFromZero));

    public static long GetLocalUtcMS() => (long)(DateTime.UtcNow - DateTime.UnixEpoch).TotalMilliseconds;

    public static long GetLocalUtcSecond() => GetLocalUtcMS() / 1000;

    /// <summary>Parses a date; returns the earliest possible date if the text is invalid.</summary>
    public static DateTime StringAsDate(string? dateString) =>
        DateTime.TryParseExact(
            dateString,
            DATE_TIME_FORMAT,
            CultureInfo.InvariantCulture,
            DateTimeStyles.None,
            out var date
        )
            ? date
            : DateTime.MinValue;

    public static bool IsTimeHasPassed(long currentTime, long checkedTime) => currentTime >= checkedTime;
}
