/*
 * Checks when logs are sent to the servers and what the help centre is told about the player. The
 * log tests run a session against its test servers and count the archives that arrive there,
 * restarting or reconnecting between steps.
 */
using Engine.Hosting;
using Kestro.Networking;
using Pexa.Meta.Platform.Support;
using Pexa.Platform;
using Quorl;

namespace Pexa.Meta.Tests;

public sealed class SupportTests
{
    [Fact]
    public void A_crash_is_reported_once()
    {
        using var session = new Session();
        LastCrash.Record();
        session.Start();
        // The second start depends on this stored time, so the test waits for it and not just for
        // the archive.
        session.Until(() => session.Get<PlayerPrefsBase>().GetLastReportedTimeCrash() != 0);
        var report = Assert.Single(session.Servers.Logs.Archives);
        Assert.StartsWith("fsl", Path.GetFileName(report));

        // With the first archive gone, anything found after the next start would be a repeated
        // report.
        File.Delete(report);
        session.Start();
        session.Settle();
        Assert.Empty(session.Servers.Logs.Archives);
    }

    [Fact]
    public void The_servers_wish_for_logs_counts_for_three_days()
    {
        using var session = new Session();
        LogInAfter(hours: 73);
        Assert.Empty(session.Servers.Logs.Archives);

        LogInAfter(hours: 71);
        session.Until(() => session.Servers.Logs.Archives.Length == 1);

        // The limit lies at 72 hours, so 73 and 71 test both sides. The wish is set before
        // reconnecting because the login has to find it.
        void LogInAfter(int hours)
        {
            session.Servers.Meta.LogsWantedSince = DateTimeOffset.UtcNow.AddHours(-hours).ToUnixTimeMilliseconds();
            session.Reconnect();
            session.Settle();
        }
    }

    [Fact]
    public void The_help_centre_learns_nothing_that_logs_in()
    {
        using var session = new Session();
        var data = session.Get<HelpShiftMetaDataFactory>().Create();

        Assert.Equal(["SP", "systemId", "world"], data.Keys.Order(StringComparer.Ordinal));
        Assert.DoesNotContain(session.Get<IAuthManager>().Login, $"{data["systemId"]}");
    }
}
