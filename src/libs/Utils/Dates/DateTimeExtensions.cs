using System.Globalization;

namespace Kestro.Utils;

/// <summary>Converts dates to Unix time, days and weeks. The kind of a date is ignored, so a local date gives local
/// results.</summary>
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

    /// <summary>Returns the number of the day; 1970-01-01 is day 1.</summary>
    public static long GetCurrentDay(this DateTime dateTime) =>
        dateTime.GetUnixTimeStampTicks() / TimeSpan.TicksPerDay + 1;

    /// <summary>Returns the number of the week. Weeks begin on Wednesdays.</summary>
    public static long GetCurrentWeek(this DateTime dateTime) =>
        ((int)(dateTime.GetUnixTimeStampTicks() / TimeSpan.TicksPerDay) + 1) / 7;

    /// <summary>Returns the date in words, in Russian. The program runs without the culture data of other languages, so
    /// the pattern is defined here.</summary>
    public static string ToPrettyDateTime(this DateTime dateTime) => dateTime.ToString(PrettyDateTime, Russian);
}
