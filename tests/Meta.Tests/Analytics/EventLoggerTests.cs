/*
 * Follows analytics events from the client's logger through its queue and queue file to what the
 * server reports. A Session plays client and servers, so a test can cut the connection, kill the
 * client and start it again. The tests check that events are neither lost nor doubled, and that a
 * bad event or a failed save does not hold back others.
 */
using Kestro.Logs;
using Newtonsoft.Json.Linq;
using Pexa.Meta.Network;
using Pexa.Meta.Platform;
using Pexa.Meta.Platform.Analytics;

namespace Pexa.Meta.Tests.Analytics;

public sealed class EventLoggerTests
{
    [Fact]
    public void Steps_queued_without_a_connection_arrive_once_after_a_crash()
    {
        using var session = new Session();
        session.Settle();
        session.StopServers();
        var steps = Enumerable.Range(1, 40).ToList();
        steps.ForEach(session.Get<ITutorialStepAnalyticsLogMessenger>().SendTutorialBattleStepLog);
        // The text of a queued event is kept so that it can be sent by hand a second time after
        // the restart.
        var first = session.Get<BaseEventLogger.LoggerData>().Events[0].Text;
        session.Kill();

        session.StartServers();
        session.Start();
        // Step 1 is now repeated in two ways, through the messenger and as a raw request. The
        // request succeeds, yet the report must still hold steps 1 to 40 once.
        session.Get<ITutorialStepAnalyticsLogMessenger>().SendTutorialBattleStepLog(1);
        Assert.True(session.Send(MSP.Request.LOG, new pexaDTO.LogRequest { Events = { first } }).success);

        var reported = session.Reported("TUTORIAL_STEP").Where(e => (string?)e["step_name"] != "Notifications");
        Assert.Equal(steps.Select(id => $"FinishTutorialBattle{id}"), reported.Select(e => (string?)e["step_name"]));
        // The events were made offline and stay marked so, although they arrive over a working
        // connection.
        Assert.All(reported, e => Assert.False((bool)e["onl"]!));
    }

    [Fact]
    public void What_is_unknown_or_too_big_holds_up_no_other_event()
    {
        using var session = new Session();
        var logger = session.Get<IEventLogger>();
        logger.AddLoggerEvent("GOSSIP", new { text = "unknown" });
        // This event is too big and is dropped, while the small one queued behind it still
        // arrives.
        logger.AddLoggerEvent("SHOW_OFFER", new { text = new string('x', 32_000) });
        logger.AddLoggerEvent("SHOW_OFFER", new { text = "small" });

        Assert.Equal("small", (string?)Assert.Single(session.Reported("SHOW_OFFER"))["text"]);
        Assert.Empty(session.Reported("GOSSIP"));
    }

    [Fact]
    public void Events_that_cannot_be_saved_wait_in_memory_until_they_can()
    {
        using var session = new Session();
        session.Settle();
        session.StopServers();
        var logger = session.Get<IEventLogger>();
        var file = ((BaseEventLogger)logger).eventQueueFilePath;
        File.Delete(file);
        // A directory in the file's place makes saving fail, so the first event can only stay in
        // memory.
        Directory.CreateDirectory(file);
        logger.AddLoggerEvent("SHOW_OFFER", new { text = "first" });

        Directory.Delete(file);
        // The next event after the obstacle is gone writes both, the older one first, as one JSON
        // object per line.
        logger.AddLoggerEvent("SHOW_OFFER", new { text = "second" });
        Assert.Equal(["first", "second"], File.ReadLines(file).Select(line => (string?)JObject.Parse(line)["text"]));
    }
}
