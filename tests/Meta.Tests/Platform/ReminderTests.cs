/*
 * Checks when local reminders come due and which of them are kept. Quiet hours push a delay on to
 * the morning, and senders keep a list of reminders that survives a restart. The tests read that
 * list and do not wait for a reminder to appear.
 */
using Kestro.Utils;
using Pexa.Meta.Platform.Notifications;
using Pexa.Platform;

namespace Pexa.Meta.Tests;

public sealed class ReminderTests
{
    const long Day = TimeSpan.SecondsPerDay;

    /// <summary>
    /// The clock starts at midnight, so the delay in hours is also the time of day. 23.5 lies
    /// between 22 and 8 and waits 8.5 hours for the next morning: 84600 seconds become 115200. 21
    /// comes before the quiet hours and stays.
    /// </summary>
    [Theory]
    [InlineData(23.5, 8.5)]
    [InlineData(7, 1)]
    [InlineData(21, 0)]
    public void One_that_would_come_at_night_waits_for_the_morning(double hour, double waits)
    {
        var quiet = new DayTimeInterval(TimeSpan.FromHours(22), TimeSpan.FromHours(8));
        var delay = PexaPushNotifications.GetTimeToEndNotDisturbInterval(
            quiet,
            new DateTime(2020, 1, 1),
            (long)(hour * 3600)
        );
        Assert.Equal((hour + waits) * 3600, delay);
    }

    [Fact]
    public void Platforms_that_show_none_keep_the_list_all_the_same()
    {
        using var session = new Session();
        ILocalPush[] senders = [session.Services.Make<LocalPushIOS>(), session.Services.Make<LocalPushStandalone>()];

        foreach (var sender in senders)
        {
            sender.SendPushNotification("arcade_mode_available", Day, ignorePredelay: false);
            // The list names a reminder with push_ before its ID, while sending and clearing take
            // the bare ID.
            Assert.NotNull(sender.GetLocalNotificationByName("push_arcade_mode_available"));
            Assert.Empty(session.Get<Engine.Hosting.Notifications>().Planned);

            sender.ClearLocalNotificationByID("arcade_mode_available");
            Assert.Empty(sender.GetAllLocalNotifications());
        }
    }

    [Fact]
    public void Two_are_kept_over_a_restart_and_one_that_has_come_makes_room()
    {
        using var session = new Session();
        Send("24", "72", "168");
        session.Start();
        Assert.Equal(["24", "72"], Scheduled());

        // A date in the past frees the place of "24", so "168", turned away before, now fits.
        session.Get<ILocalPush>().GetAllLocalNotifications()[0].FireDate = DateTime.Now.AddDays(-1);
        Send("168");
        Assert.Equal(["72", "168"], Scheduled());
        Assert.NotNull(session.Get<IFirebaseTokenHolder>().Token.Value);

        void Send(params string[] hours)
        {
            foreach (var one in hours)
                session.Get<ILocalPush>().SendPushNotification($"didnt_play_a_while_{one}", Day, ignorePredelay: false);
        }

        IEnumerable<string> Scheduled() =>
            session.Get<ILocalPush>().GetAllLocalNotifications().Select(record => record.Identifier.Split('_')[^1]);
    }
}
