using System.Globalization;

namespace Kestro.Utils;

/// <summary>Unix time, days and weeks of a date. Its kind is not looked at: a local date gives local counts.</summary>
public static class DateTimeExtensions
{
    const string PrettyDateTime = "d MMMM yyyy 'г.' H:mm:ss";
    static readonly string[] Months =
    [
        "января",
        "февраля",
        "марта",
        "апреля",
        "мая",
        "июня",
        "июля",
        "августа",
        "сентября",
        "октября",
        "ноября",
        "декабря",
        "",
    ];
    static readonly DateTimeFormatInfo Russian = new() { MonthGenitiveNames = Months };

    public static long GetUnixTimeStampTicks(this DateTime dateTime) => dateTime.Ticks - DateTime.UnixEpoch.Ticks;

    public static long GetUnixTimeStampMilliseconds(this DateTime dateTime) =>
        dateTime.GetUnixTimeStampTicks() / TimeSpan.TicksPerMillisecond;

    public static DateTime GetUnixDateTimeFromSeconds(long seconds) => new DateTime(1970, 1, 1).AddSeconds(seconds);

    /// <summary>1970-01-01 is day 1.</summary>
    public static long GetCurrentDay(this DateTime dateTime) =>
        dateTime.GetUnixTimeStampTicks() / TimeSpan.TicksPerDay + 1;

    /// <summary>A new week begins with each Wednesday.</summary>
    public static long GetCurrentWeek(this DateTime dateTime) =>
        ((int)(dateTime.GetUnixTimeStampTicks() / TimeSpan.TicksPerDay) + 1) / 7;

    /// <summary>The date in words, in Russian. The program runs without the tables of other cultures, so the pattern is
    /// here.</summary>
    public static string ToPrettyDateTime(this DateTime dateTime) => dateTime.ToString(PrettyDateTime, Russian);
}
