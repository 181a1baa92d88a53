/*
 * Checks the date, day-interval and period helpers against tables of fixed inputs and expected
 * results. Most dates are written as text and go through At, so a broken StringAsDate would fail
 * many of these tests at once.
 */
using Engine.Hosting;
using Kestro.Utils;

namespace Kestro.Tests;

public sealed class DateTests
{
    static DateTime At(string date) => DateTimeUtils.StringAsDate(date);

    [Fact]
    public void Days_weeks_and_stamps()
    {
        // Days count from 1 at the Unix epoch and do not go below 1. The week matches day / 7 in
        // whole numbers: day 6 gives 0, day 7 gives 1.
        foreach (
            var (date, day, week) in new[]
            {
                ("1970-01-01_00-00-00", 1, 0),
                ("1970-01-01_23-59-59", 1, 0),
                ("1969-12-31_12-00-00", 1, 0),
                ("1970-01-06_00-00-00", 6, 0),
                ("1970-01-07_00-00-00", 7, 1),
            }
        )
            Assert.Equal((day, week), (At(date).GetCurrentDay(), At(date).GetCurrentWeek()));
        Assert.Equal(new DateTime(2024, 3, 5, 7, 8, 9), At("2024-03-05_07-08-09"));
        // Unpadded parts, a leading space, empty text and null give MinValue instead of an
        // exception.
        foreach (var bad in new[] { "2024-3-5_07-08-09", "", " 2024-03-05_07-08-09", null })
            Assert.Equal(DateTime.MinValue, DateTimeUtils.StringAsDate(bad));
        Assert.InRange((DateTime.Now - At(DateTimeUtils.currentTimeAsString)).TotalSeconds, 0, 60);
        Assert.Equal(At("1970-01-02_00-00-01"), DateTimeExtensions.GetUnixDateTimeFromSeconds(86_401));
        // A tick is 100 ns, so 1.5 ms would be 15,000 ticks; 20,000 shows rounding to whole
        // milliseconds.
        Assert.Equal(20_000, DateTimeUtils.GetUnixDateTimeFromMilliseconds(1.5).GetUnixTimeStampTicks());
        Assert.True(DateTimeUtils.IsTimeHasPassed(5, 5) && !DateTimeUtils.IsTimeHasPassed(4, 5));
        Assert.Equal("5 марта 2024 г. 7:08:09", At("2024-03-05_07-08-09").ToPrettyDateTime());
    }

    /// <summary>
    /// Both ends belong to the interval. From 22 to 7 it runs over midnight, and from 9 to 9 it is
    /// a single moment, not a whole day.
    /// </summary>
    [Theory]
    [InlineData(22, 7, "23-30-00 00-00-00 07-00-00", "07-00-01 12-00-00")]
    [InlineData(9, 18, "09-00-00 18-00-00", "08-59-59 18-00-01")]
    [InlineData(9, 9, "09-00-00", "09-00-01 08-59-59")]
    public void Hours_of_the_day(int from, int to, string inside, string outside)
    {
        var interval = new DayTimeInterval(TimeSpan.FromHours(from), TimeSpan.FromHours(to));
        Assert.All(inside.Split(' '), time => Assert.True(interval.Include(At($"2024-01-01_{time}"))));
        Assert.All(outside.Split(' '), time => Assert.False(interval.Include(At($"2024-01-01_{time}"))));
    }

    [Fact]
    public void Periods_and_frames()
    {
        var days = new TimeInterval(86_400_000);
        // Periods start at or before the time, also below zero: -1 belongs to the day starting at
        // -86,400,000, where plain integer division would give 0.
        foreach (
            var (time, start) in new[]
            {
                (0L, 0L),
                (5, 0),
                (86_400_000, 86_400_000),
                (86_400_001, 86_400_000),
                (-1, -86_400_000),
                (-86_400_000, -86_400_000),
            }
        )
        {
            Assert.Equal(start, days.CalcCurrentPeriodStart(DateTime.UnixEpoch, time));
            Assert.Equal(start + 86_400_000, days.CalcNextPeriodStart(DateTime.UnixEpoch, time));
        }
        using var host = new GameHost();
        // The result is the smallest of the three numbers.
        foreach (
            var (delta, bound, other, expected) in new[]
            {
                (0.05f, 0.1f, 0.1f, 0.05f),
                (0.1f, 0.1f, 0.02f, 0.02f),
                (3, 0.1f, 0.1f, 0.1f),
            }
        )
            Assert.Equal(expected, TimeExtensions.GetDeltaTime(delta, bound, other));
    }
}
