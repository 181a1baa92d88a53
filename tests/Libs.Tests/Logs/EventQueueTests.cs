/*
 * Checks that BaseEventLogger keeps its events over restarts, damaged files and killed processes.
 * Each call of Open acts as a new start of the game: it makes a logger with fresh data on the same
 * folder. The one Saver lives through the whole test and holds the last id, so ids can go on even
 * when the event file is gone.
 */
using Engine.Hosting;
using Kestro.Logs;

namespace Kestro.Tests;

public sealed class EventQueueTests : IDisposable
{
    readonly Sandbox _box = new();
    readonly Saver _saver = new();

    public void Dispose() => _box.Dispose();

    sealed class Saver : IAnalyticsDataSaver
    {
        public long Last;

        public void SetLastEventID(long id) => Last = id;

        public long GetLastEventID() => Last;

        public void SetLogItemCounter(int counter) { }

        public int GetLogItemCounter() => 1;
    }

    (BaseEventLogger Log, Func<long[]> Ids) Open(int limit = 100)
    {
        // The data starts empty, so the ids show what this logger has read or added itself. They
        // are read at each call of the function, not once.
        var data = new BaseEventLogger.LoggerData();
        return (new(_saver, data, limit, _box.Folder), () => [.. data.Events.Select(one => one.Id)]);
    }

    [Fact]
    public void Events_wait_over_runs_until_they_are_taken()
    {
        var (log, ids) = Open(4);
        for (var i = 0; i < 4; i++)
            log.AddEvent("test", "n", i);
        Assert.Equal([1, 2, 3, 4], Open(4).Ids());
        log.AddEvent("test", "n", 5);
        // The fifth event exceeds the limit of 4, and the oldest three go at once, which leaves
        // two. The next line checks that the file was cut too: its first event has n 3 and id 4,
        // as n starts at 0 and ids at 1.
        Assert.Equal([4, 5], ids());
        Assert.Equal("{\"n\":3,\"etype\":\"test\",\"cid\":4}", File.ReadLines(log.eventQueueFilePath).First());
        // There is no event 7, so this must change nothing.
        log.RemoveEvent(7);
        log.RemoveEventsLessOrEqual(4);
        Assert.Equal([5], Open().Ids());
        log.SetEventIdIfHigher(3);
        // The next event gets id 11, and event 5, which was still waiting, is gone.
        log.SetEventIdIfHigher(10);
        log.AddEvent("test", "n", 6);
        Assert.Equal([11], Open().Ids());
        File.Delete(log.eventQueueFilePath);
        (log, ids) = Open();
        // The file was deleted, so the 12 can come only from the last id in the Saver, which was
        // 11.
        log.AddEvent("test", "n", 7);
        Assert.Equal([12], ids());
    }

    [Fact]
    public void Lines_that_are_no_events_go_and_the_rest_stays()
    {
        var file = Open().Log.eventQueueFilePath;
        // One line without an id, one whole event, and one that was cut off while it was written.
        File.WriteAllText(file, "{}\n{\"a\":1,\"etype\":\"x\",\"cid\":3}\n{\"a\":1,\"ety");
        var (log, ids) = Open();
        Assert.Equal([3], ids());

        // The folder may be write-protected, and that must not stop the start.
        Assert.EndsWith("\"ety", File.ReadAllText(file));
        // Single also shows that the cut last line is passed over without an error in the log.
        Assert.Equal("BaseEventLogger: Event parse error: {}", _box.Logged(LogLevel.Error).Single());
        log.AddEvent("test", "n", 1);
        // The new event gets id 1, because the Saver still holds 0 and the 3 in the file does not
        // raise it. Reading it back shows that the cut line did not swallow it.
        Assert.Equal([3, 1], Open().Ids());

        Mutations.Feed(
            File.ReadAllBytes(file),
            10_000,
            bytes =>
            {
                File.WriteAllBytes(file, bytes);
                Open();
            }
        );
    }

    [Fact]
    public void A_killed_game_loses_no_event_but_the_last()
    {
        var seen = 0;
        EndedWriter.KillOften(
            _box,
            "events",
            "event_queue.dat",
            () =>
            {
                var ids = Open(200).Ids();
                seen += ids.Length;
                // The ids must follow each other without a gap, but may start above 1, since old
                // events go when the limit is reached. With no ids at all, ids[0] is not
                // evaluated.
                Assert.Equal(Enumerable.Range(0, ids.Length).Select(i => ids[0] + i), ids);
                File.Delete(_box.PathOf("event_queue.dat"));
            }
        );
        // Without this the test would pass even if no round had found a single event.
        Assert.NotEqual(0, seen);
    }
}
