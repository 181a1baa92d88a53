/*
 * Tests the list of requests that a client makes while it is offline: how they are numbered, sent
 * later, accepted, and kept on disk. A test has a Sandbox folder of its own, in which the server's
 * database, the queue and its hash lie side by side. Building another TestClient, or calling
 * OpenStorage, on that folder stands for the next run of the program, so what is read there must
 * have come from disk. Two tests replay against a real MetaServer, one of them through a Relay
 * that can hold back the traffic; the others work on the queue or its files alone.
 */
using System.Diagnostics;
using System.Text;
using Engine.Hosting;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Kestro.Offline.Proto;
using Pexa.Servers;
using pexaDTO;
using static Kestro.Tests.TestClient;

namespace Kestro.Tests;

public sealed class OfflineQueueTests : IDisposable
{
    /// <summary>
    /// A request carries the version it was made under, and goes into a batch only if that version
    /// is in the list given to Start or GetOfflineBatch.
    /// </summary>
    const string Version = "1.0.0.1-test";

    readonly Sandbox _box = new();

    public void Dispose() => _box.Dispose();

    [Fact]
    public void Offline_changes_are_replayed_once_and_in_order()
    {
        using var server = new MetaServer(_box.PathOf("meta.db"), 0, new() { IsTester = true });
        using var relay = new Relay(server.Port);
        var first = new TestClient(_box, relay.Port).Join();
        Assert.True(first.Ask(CreatePlayer, new CreatePlayerRequest { DisplayName = "Pip" }).success);
        first.Connection.Disconnect();
        var queue = first.OpenOfflineQueue();
        // Numbering starts at 1 although CreatePlayer came before: requests made online take no
        // number.
        for (var i = 1; i <= 20; i++)
            Assert.Equal(i, queue.AddRequest("change_name", new ChangeNameRequest { NewName = $"Pip {i}" }, Version));

        // The program has ended. The next run sends all requests, misses the first answer and sends all again.
        var next = new TestClient(_box, relay.Port, requestTimeout: 0.3f);
        Assert.Equal(20, next.OpenOfflineQueue().Size());
        next.Join();
        // Held for 0.5 seconds against a request timeout of 0.3, so the client gives up on its
        // first attempt before an answer can come through.
        relay.Hold();
        next.Offline!.Start([Version]);
        var waited = Stopwatch.StartNew();
        next.Until(() => waited.Elapsed.TotalSeconds > 0.5);
        relay.LetGo();
        // The short timeout has done its work; from here a slow answer must not count as a lost
        // one.
        next.RequestTimeout = Patience;
        next.Until(() => next.Offline.Size() == 0);
        var player = next.Ask(GetPlayer, new GetPlayerRequest()).getExtensible<ExtendedPlayer>()!.PrimaryPlayer;
        // The counter shows that a repeated request was not applied twice, as it would then be
        // above 20. The name shows that number 20 was applied last.
        Assert.Equal(
            ("Pip 20", 20, 20),
            (player.DisplayName, player.Counters.NicknameChangeCounter, player.OfflineStateId)
        );

        // Online changes continue the same numbering.
        Assert.True(next.Ask(Cheat, new CheatCurrencies()).success);
        Assert.Equal(21, next.Offline.AddRequest("change_name", new ChangeNameRequest { NewName = "Pip" }, Version));
        next.Until(() => next.Offline.Size() == 0);
        // Reads the folder afresh: the accepted requests must be gone from disk too, not just from
        // the count in memory.
        Assert.Empty(OpenStorage(_box.Folder).UnacceptedRequest);
        next.Connection.Disconnect();
    }

    [Fact]
    public void What_the_server_gives_waits_until_it_is_accepted()
    {
        using var server = new MetaServer(_box.PathOf("meta.db"), 0, new() { IsTester = true });
        var client = new TestClient(_box, server.Port).Join();
        client.OpenOfflineQueue();
        client.Ask(CreatePlayer, new CreatePlayerRequest { DisplayName = "Pip" });
        var orders = client
            .Ask(GiveOrders, new Int32Value { Value = 2 })
            .getExtensible<quibDTO.PendingOrders>()!
            .Orders;
        client.Offline!.AddRequest(
            "accept_pending_order",
            new quibDTO.AcceptOrderRequest { Id = orders[0].Id },
            Version
        );
        client.Until(() => client.Offline.Size() == 0);
        var player = client.Ask(GetPlayer, new GetPlayerRequest()).getExtensible<ExtendedPlayer>()!.PrimaryPlayer;
        // One of the two orders was accepted, so the amount is there for that one, and Single
        // demands that exactly the other is left, equal to the message handed out before.
        Assert.Equal((400, orders[1]), (player.Currencies[0].Amount, player.PendingOrders.Orders.Single()));
        client.Connection.Disconnect();
    }

    [Fact]
    public void A_kill_leaves_all_requests_that_were_made()
    {
        var last = 0L;
        EndedWriter.KillOften(
            _box,
            "offline requests",
            "made",
            () =>
            {
                // Looks at what a killed writer left: the queue itself and, in the file "made",
                // the number it had noted last.
                var kept = OpenStorage(_box.Folder).UnacceptedRequest.Select(request => request.RequestID).ToArray();
                // The numbers must have no gap, such as 4, 5, 6, but need not start at 1. For an
                // empty queue kept[0] is not evaluated, because Select has nothing to run over.
                Assert.Equal(Enumerable.Range(0, kept.Length).Select(i => kept[0] + i), kept);
                var made = long.Parse(File.ReadAllText(_box.PathOf("made")));
                // The last request may be one ahead of the note, since a kill can fall between the
                // two writes: with 7 noted, 7 or 8 is right. An empty queue passes by falling back
                // to the note.
                Assert.InRange(kept.LastOrDefault(made), made, made + 1);
                // Without progress in each round the checks above would also pass for a writer
                // that does nothing.
                Assert.True(made > last);
                last = made;
            }
        );
        Assert.Empty(_box.Logged(LogLevel.Error));
    }

    [Fact]
    public void Requests_that_can_not_be_valid_take_the_later_ones_with_them()
    {
        var client = new TestClient(_box, 1);
        var queue = client.OpenOfflineQueue();
        // These get the numbers 1 to 4; only the third has a version that the batch does not
        // allow.
        foreach (var version in (string[])[Version, Version, "0.9.0.1-test", Version])
            queue.AddRequest("change_name", new ChangeNameRequest(), version);
        // The batch ends before number 3, and number 4 is left out too although its own version
        // would do.
        Assert.Equal([1, 2], queue.GetOfflineBatch([Version]).Requests.Select(request => request.NewStateId));
        // The number 3 is given out again, so making the batch has also removed 3 and 4 from the
        // queue.
        Assert.Equal(3, queue.AddRequest("change_name", new ChangeNameRequest(), Version));
        // The start is included: removing from 1 empties the queue and sets the numbering back to
        // 0.
        queue.RemoveRequestsStartingFrom(1);
        Assert.Equal((0, 0L), (queue.Size(), client.CurrentID));
    }

    [Fact]
    public void A_request_that_could_not_be_written_is_saved_with_the_next()
    {
        var storage = OpenStorage(_box.Folder);
        storage.Add(new OfflineRequestData { RequestID = 1 });
        var path = _box.PathOf("queue");
        // The whole first line followed by the beginning of another, as a write that broke off
        // would leave it.
        var halfWritten = File.ReadAllText(path) + "CA";
        File.Delete(path);
        // A directory under the file's name makes the next write fail. Add must bear that and keep
        // request 2 in memory.
        Directory.CreateDirectory(path);
        storage.Add(new OfflineRequestData { RequestID = 2 });
        Directory.Delete(path);
        File.WriteAllText(path, halfWritten);
        // This write has to bring request 2 along and must not join its text to the torn line, or
        // the reading below would not give 1, 2, 3.
        storage.Add(new OfflineRequestData { RequestID = 3 });

        Assert.Equal([1, 2, 3], OpenStorage(_box.Folder).UnacceptedRequest.Select(request => request.RequestID));
    }

    [Fact]
    public void A_damaged_queue_is_set_aside_and_the_game_starts()
    {
        var storage = OpenStorage(_box.Folder);
        for (var i = 1; i <= 5; i++)
            storage.Add(
                new OfflineRequestData
                {
                    RequestID = i,
                    Cmd = "set_var",
                    Binary = ByteString.CopyFromUtf8("value"),
                }
            );
        // Kept aside because the steps below overwrite the files or have them moved away.
        var queue = File.ReadAllBytes(_box.PathOf("queue"));
        var hash = File.ReadAllBytes(_box.PathOf("queue.hash"));

        // A foreign queue.hash_next must not spoil a queue that still agrees with queue.hash.
        File.WriteAllText(_box.PathOf("queue.hash_next"), "AAAA\nAAAA\n");
        Assert.Equal(5, OpenStorage(_box.Folder).UnacceptedRequest.Count);

        // The lines stay whole and only their order changes, so this is found only if the hash
        // depends on the order.
        File.WriteAllLines(
            _box.PathOf("queue"),
            Encoding.UTF8.GetString(queue).Split('\n', StringSplitOptions.RemoveEmptyEntries).Reverse()
        );
        Assert.Empty(OpenStorage(_box.Folder).UnacceptedRequest);
        Assert.Contains("Offline queue hashes mismatch", _box.Logged(LogLevel.Error).Single());
        Assert.True(File.Exists(_box.PathOf("queue.damaged")));

        Mutations.Feed(
            queue,
            10_000,
            input =>
            {
                // Both files are written anew for each input, since the storage may have set the
                // last ones aside.
                File.WriteAllBytes(_box.PathOf("queue"), input);
                File.WriteAllBytes(_box.PathOf("queue.hash"), hash);
                // All or nothing: a changed queue is either recognised as damaged or still holds
                // its five requests, but never a part of them. Opening it must not throw either.
                Assert.True(OpenStorage(_box.Folder).UnacceptedRequest.Count is 0 or 5);
            }
        );
    }
}
