/*
 * Drives real connections over loopback sockets and checks how requests end: answered, refused by
 * the server, denied by the client or timed out. Clients reach the MetaServer directly or through
 * a Relay, which holds back traffic or cuts it after a number of bytes. What the network brings is
 * only told when the main thread updates, so a test sends, then runs frames with Until or Ask, and
 * looks at the callbacks and at Happened afterwards. The later tests go a layer down and use the
 * queue and the CarrowClient by themselves, where ProcessEvents takes the place of the frames.
 */
using System.Net;
using System.Net.Sockets;
using CarrowmoorDTO;
using Engine.Hosting;
using Google.Protobuf.WellKnownTypes;
using Kestro.Networking;
using Kestro.Offline.Limiter;
using Pexa.Servers;
using pexaDTO;
using static Kestro.Tests.TestClient;

namespace Kestro.Tests;

/// <summary>Tests the client's session with the stand-in server over the loopback address.</summary>
public sealed class SessionTests : IDisposable
{
    readonly Sandbox _box = new();
    /// <summary>
    /// Not readonly, because a test replaces it with a second server on the same port and database.
    /// Dispose then ends whichever is current.
    /// </summary>
    MetaServer _server;

    public SessionTests() => _server = new MetaServer(_box.PathOf("meta.db"), 0);

    public void Dispose()
    {
        // The server goes first, as its database lies in the sandbox folder.
        _server.Dispose();
        _box.Dispose();
    }

    [Fact]
    public void A_player_joins_asks_in_order_and_is_known_after_a_restart_of_the_server()
    {
        var client = new TestClient(_box, _server.Port).Join();
        Assert.Equal(["CONNECTION", "LOGIN", "join_zone"], client.Happened);
        Assert.Equal(512, client.Connection.ServerCompressionThreshold);
        Assert.Contains("127.0.0.1", client.Connection.AddressDetectedByServer);
        client.Pings.StartPing();
        var created = client.Ask(CreatePlayer, new CreatePlayerRequest { DisplayName = "Pip" });
        var id = created.getExtensible<ExtendedPlayer>()!.PrimaryPlayer.PlayerId;
        Assert.True(id > 0);

        var answers = new List<int>();
        for (var i = 0; i < 50; i++)
        {
            // A copy for each round: the callbacks run after the loop, when they would all see i
            // as 50.
            var number = i;
            // A failed answer is noted as -1, so the comparison below checks success and order at
            // once.
            client.send(GetVar, new StringValue { Value = "none" }, e => answers.Add(e.success ? number : -1));
        }
        Assert.Empty(answers); // only the main thread's own update brings them
        client.Until(() => answers.Count == 50);
        Assert.Equal(Enumerable.Range(0, 50), answers);
        client.Until(() => client.Pings.getPing() >= 0);
        // The estimate may lag behind by as much as the longest wait allowed for an answer, but
        // may be ahead by a second at most. Patience is in seconds, hence the factor of 1000.
        Assert.InRange(
            client.CurrentServerTimeMs() - DateTimeOffset.UtcNow.ToUnixTimeMilliseconds(),
            -1000 * Patience,
            1000
        );

        var port = _server.Port;
        _server.Dispose();
        client.Until(() => client.Happened.Contains("CONNECTION_LOST"));
        // The same port, because the client keeps the address it was given, and the same database,
        // because the player must still be known by the same id.
        _server = new MetaServer(_box.PathOf("meta.db"), port);
        client.Happened.Clear();
        client.Join();
        Assert.Equal(
            id,
            client.Ask(GetPlayer, new GetPlayerRequest()).getExtensible<ExtendedPlayer>()!.PrimaryPlayer.PlayerId
        );
        client.Connection.Disconnect();
    }

    [Fact]
    public void The_ready_made_connection_sends_nothing_before_the_zone_is_joined()
    {
        // Built by hand without the login steps of TestClient, so the test itself has to call
        // Update and set JoinedZone.
        var connection = new NetworkConnectionBase<NetworkProtocolDefinitionContainer<ServerRequest, ServerEvent>>(
            Commands,
            new NetworkEventFactory(new Errors())
        );
        // This TestClient only supplies the game data and never connects, so its port does not
        // matter.
        var player = new SFSGameData(new TestClient(_box, 0));
        connection.Init(new SFSConfiguration(new Protocol(), player, "", 1, _ => Patience));
        var happened = new List<ConnectionEvent>();
        connection.OnConnectionEvent.addAnyListener(e => happened.Add(e.Event));
        connection.Connect("127.0.0.1", _server.Port);
        Until(() => happened.Contains(ConnectionEvent.CONNECTION));

        var ping = Commands[Ping].CommandString;
        var ends = new List<NetworkEvent>();
        // A refused request gets -1 instead of an id, and its callback has already run when send
        // returns: no Update lies between this line and the next.
        Assert.Equal(-1, connection.send(ping, new Networking.Proto.Timestamp(), Patience, ends.Add));
        Assert.False(Assert.Single(ends).success);

        // Opens the way for requests without a login.
        connection.JoinedZone = true;
        Assert.NotEqual(-1, connection.send(ping, new Networking.Proto.Timestamp(), Patience, ends.Add));
        // The line is killed right after sending and the requests are cancelled, yet the callback
        // of the second one must still come and bring the count from one to two.
        connection.TestKillConnection();
        connection.cancelAllRequests();
        Until(() => ends.Count == 2);

        void Until(Func<bool> isSo) =>
            _box.Until(() =>
            {
                // This connection is not tied to the frames of the sandbox; without Update no
                // event would be delivered and the wait could not succeed.
                connection.Update();
                return isSo();
            });
    }

    [Fact]
    public void A_long_offline_queue_asks_for_the_server_but_not_during_a_fight()
    {
        var client = new TestClient(_box, _server.Port);
        var queue = client.OpenOfflineQueue();
        var pocket = new DarkPocket();
        var syncs = 0;
        using var limiter = new OfflinePlayLimiter(client, pocket, queue, () => syncs++);
        // The condition holds once the queue has more than one request: the first change leaves
        // syncs at 0, the second makes it 1.
        limiter.AddCondition(new QueueLimitCondition(1, queue));

        Assert.Equal([0, 1], [Change(), Change()]);
        // Inside the pocket the queue grows from two to four requests without a further sync.
        // Leaving it makes up for them with a single one, so syncs ends at 2.
        pocket.Enter("fight");
        Assert.Equal([1, 1], [Change(), Change()]);
        pocket.Exit("fight");
        Assert.Equal(2, syncs);

        int Change()
        {
            // The client is not connected, so the queue only grows.
            queue.AddRequest(Commands[TestClient.SetVar].CommandString, new Empty(), "1");
            return syncs;
        }
    }

    [Fact]
    public void Actions_wait_for_the_servers_clock_and_the_youngest_comes_first()
    {
        // Both are in milliseconds, as the clock counts.
        const long Noon = 1_704_888_000_000,
            Hour = 3_600_000;
        var client = new TestClient(_box, _server.Port);
        var clock = new SyncWatch(new CachedSyncWatchPersistentStorage(client)) { LastOriginTime = Noon };
        using var dispatcher = new TimeDispatcher();
        dispatcher.Start(client);
        var called = "";
        // A second CallOnceAt with the same method and time takes the place of the first, so
        // "replaced" must not show up. CallDelegateAt adds an entry of its own.
        dispatcher.CallOnceAt(Noon + Hour, Call, "replaced ");
        dispatcher.CallOnceAt(Noon + Hour, Call, "older ");
        dispatcher.CallDelegateAt(Noon + 2 * Hour, Call, "younger ");
        dispatcher.CallDelegateAt(Noon + 9 * Hour, Call, "later ");
        // The clock still stands at Noon and the earliest action is due an hour later, so this
        // frame may call nothing.
        _box.Host.RunFrame(1);
        Assert.Equal("", called);

        // Three hours on, the actions for one and two hours are due and the one for nine is not.
        // The later of the two due times comes first.
        clock.LastOriginTime = Noon + 3 * Hour;
        _box.Host.RunFrames(2);
        Assert.Equal("younger older ", called);

        void Call(object? word) => called += word;
    }

    [Fact]
    public void A_cut_in_the_middle_of_a_frame_ends_the_connection_and_nothing_else()
    {
        using var relay = new Relay(_server.Port);
        var client = new TestClient(_box, relay.Port, requestTimeout: 0.3f).Join();
        // Set only after joining, so that the login passes whole and the next exchange breaks off
        // after five bytes.
        relay.CutAfter(5);
        var end = client.Ask(CreatePlayer, new CreatePlayerRequest { DisplayName = "Pip" });
        // The request ends by its own timeout of 0.3 seconds, not by an answer.
        Assert.True(end.isClientTimeout);
        client.Until(() => client.Happened.Contains("CONNECTION_LOST"));
        client.Happened.Clear();
        client.RequestTimeout = Patience;
        client.Join();
        // Success shows more than a working line: without a player the answer would be
        // PlayerNotFound, so the creation did reach the server and only its answer was lost.
        Assert.True(client.Ask(GetPlayer, new GetPlayerRequest()).success);
        client.Connection.Disconnect();
    }

    [Fact]
    public void Requests_may_still_be_sent_while_the_loss_of_the_line_is_unnoticed()
    {
        using var relay = new Relay(_server.Port);
        var client = new TestClient(_box, relay.Port).Join();
        relay.CutAfter(5);
        // About 300 milliseconds of sending in which no frame runs. The line breaks meanwhile, but
        // the main thread has not been told, and send must not throw because of it.
        for (var i = 0; i < 30; i++, Thread.Sleep(10))
            client.Connection.send("ping", new Kestro.Networking.Proto.Timestamp(), Patience, _ => { });
        Assert.DoesNotContain("CONNECTION_LOST", client.Happened);
        // Until runs frames again, and only now does the loss reach the client.
        client.Until(() => client.Happened.Contains("CONNECTION_LOST"));
        client.Connection.Disconnect();
    }

    [Fact]
    public void A_silent_server_ends_requests_once_and_blocks_only_what_must_wait()
    {
        using var relay = new Relay(_server.Port);
        var client = new TestClient(_box, relay.Port, requestTimeout: 0.2f).Join();
        var failed = 0;
        client.Pings.OnMultiplePingsFailed += () => failed++;
        // The connection stays open but nothing comes back, so with a timeout of 0.2 seconds the
        // pings soon fail.
        relay.Hold();
        client.Pings.StartPing();
        var ends = new List<NetworkEvent>();
        client.Until(() => failed > 0);
        // Its own timeout of 5 seconds outlasts the short one, so the request is still open when
        // the client asks for a restart.
        client.send(CreatePlayer, new CreatePlayerRequest(), ends.Add, timeout: 5);
        client.Until(() => client.Happened.Contains("restart"));
        Assert.Empty(ends);
        client.Queue.CancelAllRequests();
        // Cancelling ends the request as denied by the client, and Single demands that it is told
        // just once.
        Assert.True(ends.Single().isClientRequestDenied);

        client.Pings.StopPing();
        client.Queue.OnNetworkCutoff();
        // This one is still sent after the cutoff: it times out, where a blocked one would be
        // denied, and its answer turns up later.
        Assert.True(client.Ask(GetVar, new StringValue()).isClientTimeout);
        relay.LetGo(); // the answer comes after all
        client.Until(() =>
            _box.Logged(LogLevel.Info)
                .Any(line => line.StartsWith("The received request not found in history: cmd=get_var"))
        );
        // Nor may anything that arrives late end the cancelled CreatePlayer a second time.
        Assert.Single(ends);
        client.Connection.Disconnect();
    }

    [Fact]
    public void Pings_that_are_stopped_because_they_fail_stay_stopped()
    {
        using var relay = new Relay(_server.Port);
        var client = new TestClient(_box, relay.Port, requestTimeout: 0.2f).Join();
        var failed = false;
        // Stops the pings from within the very event that reports their failure. The sender must
        // notice that when the handler returns and not start the next ping.
        client.Pings.OnMultiplePingsFailed += () =>
        {
            failed = true;
            client.Pings.StopPing();
        };
        relay.Hold();
        client.Pings.StartPing();
        client.Until(() => failed);
        // One more frame gives a wrongly continued ping the chance to show itself.
        _box.Host.RunFrame(1);
        Assert.False(client.Pings.PingInProcess);
        client.Connection.Disconnect();
    }

    [Fact]
    public void Refusals_reach_whoever_asked()
    {
        var client = new TestClient(_box, _server.Port);
        // Not joined yet, so the client itself denies the request; the next refusal comes from the
        // server and has an error code.
        Assert.True(client.Ask(GetVar, new StringValue()).isClientRequestDenied);
        client.Join();
        Assert.Equal(
            (int)quibDTO.RequestErrorCode.PlayerNotFound,
            client.Ask(GetPlayer, new GetPlayerRequest()).errorCode
        );
        // Shares the sandbox folder with the first client and thus logs in as the same user, which
        // drives the first one out.
        var other = new TestClient(_box, _server.Port).Join();
        client.Until(() => client.Happened.Contains("CONNECTION_LOST"));
        Assert.Contains("kick", client.Happened);
        // Command names are compared with their case: "get_var" exists and "GET_VAR" does not. An
        // unknown one is logged and does not throw.
        other.Connection.OnPacket(new ServerToClient { Id = 1, Cmd = "GET_VAR" });
        Assert.Contains("GET_VAR is not defined.", _box.Logged(LogLevel.Error));
        other.Connection.Disconnect();

        using var stranger = new TcpClient("127.0.0.1", _server.Port);
        stranger.GetStream().WriteByte(4);
        // ReadByte gives -1 at the end of the stream: the server has closed the connection without
        // an answer.
        Assert.Equal(-1, stranger.GetStream().ReadByte());
        Assert.EndsWith("is cut off: Invalid header received", _box.Logged(LogLevel.Warning)[^1]);

        // Nothing is expected to listen on port 1. A connection that never stood ends in
        // CONNECTION_ERROR alone, without CONNECTION_LOST.
        var nowhere = new TestClient(_box, 1);
        nowhere.Connection.Connect();
        nowhere.Until(() => nowhere.Happened.Count > 0);
        Assert.Equal(["CONNECTION_ERROR"], nowhere.Happened);
    }

    [Fact]
    public void An_answer_under_another_command_is_dropped_and_the_request_goes_on_waiting()
    {
        var client = new TestClient(_box, _server.Port).Join();
        var ends = new List<string>();
        var id = client.Connection.send(
            "ping",
            new Kestro.Networking.Proto.Timestamp(),
            Patience,
            e => ends.Add(e.cmd)
        );
        // Has the right id but the wrong command, and is handed over before a frame can deliver
        // the real answer. Were the id enough, the request would end here as "get_var".
        client.Connection.OnPacket(new ServerToClient { Id = id, Cmd = "get_var" });
        client.Until(() => ends.Count > 0);
        Assert.Equal(["ping"], ends);
        client.Connection.Disconnect();
    }

    [Fact]
    public void Received_frames_wait_only_up_to_so_many_bytes()
    {
        var queue = new Carrow.CarrowEventQueue(1000, maxBytes: 2500);
        // Counts for at least 1000 bytes. Two stay below the limit of 2500, a third would pass it,
        // although the limit of 1000 events is still far away.
        var frame = new Carrow.CarrowEventServerPacket(new() { Cmd = new string('x', 1000) });
        queue.Add(frame);
        queue.Add(frame);
        Assert.Throws<InvalidOperationException>(() => queue.Add(frame));
        // Taking the frames out gives their bytes back, so the same frame fits again.
        queue.Collect([]);
        queue.Add(frame);
    }

    [Fact]
    public void A_full_queue_refuses_and_a_full_event_queue_still_tells_of_the_end()
    {
        // Accepts connections at the level of the system but reads nothing for now, so that what
        // the client sends piles up.
        using var other = new TcpListener(IPAddress.Loopback, 0);
        other.Start();
        var port = ((IPEndPoint)other.LocalEndpoint).Port;
        var client = new Carrow.CarrowClient(
            new()
            {
                Port = port,
                MaxOutputPacketQueueSize = 3,
                MaxEventQueueSize = 4,
            }
        );
        // Random bytes, because compression would make regular ones small and the buffers would
        // not fill. The fixed seed gives the same bytes in each run.
        var noise = new byte[900_000];
        new Random(1).NextBytes(noise);
        var large = new ClientToServer { Load = Google.Protobuf.ByteString.CopyFrom(noise) };
        // Writing before Connect throws as well, which is another case than the full queue below.
        Assert.Throws<InvalidOperationException>(() => client.Write(new ClientToServer()));
        client.Connect();
        var refused = Assert.Throws<InvalidOperationException>(() =>
        {
            // The system's socket buffers take some packets first, then the queue of three fills.
            // The bound of 1000 keeps the loop from running on if nothing is refused.
            for (var i = 0; i < 1000; i++)
                client.Write(large);
        });
        Assert.Equal("Output packet queue is full", refused.Message);

        // Once the first byte is there, both threads have told of their start: that makes four events.
        using (var end = other.AcceptTcpClient())
            end.GetStream().ReadByte();
        // Nobody has called ProcessEvents, so the limit of four is reached, and closing the
        // accepted socket brings the events that no longer fit.
        _box.Until(() =>
            _box.Logged(LogLevel.Warning).Any(line => line.StartsWith("The event queue of the connection is full."))
        );
        var events = new Ends();
        // The loss must be told even though the queue had no room left for it.
        _box.Until(() =>
        {
            client.ProcessEvents(events);
            return events.Lost;
        });
    }

    [Fact]
    public void Who_has_disconnected_is_no_longer_told_that_the_connection_stands()
    {
        using var other = new TcpListener(IPAddress.Loopback, 0);
        other.Start();
        var client = new Carrow.CarrowClient(new() { Port = ((IPEndPoint)other.LocalEndpoint).Port });
        client.Connect();
        // Once the other side has read a byte of this, the connection surely stood, so the news of
        // it is already on its way when Disconnect is called.
        client.Write(new ClientToServer());
        using (var end = other.AcceptTcpClient())
            end.GetStream().ReadByte();
        client.Disconnect();

        var events = new Ends();
        _box.Until(() =>
        {
            client.ProcessEvents(events);
            return events.Lost;
        });
        // The events are processed only after Disconnect: the loss is still told, but the earlier
        // connect must be left out.
        Assert.False(events.WasConnected);
    }

    /// <summary>
    /// Remembers only whether a connection and its loss were told. Log messages and exceptions are
    /// passed over, so they can't disturb a test.
    /// </summary>
    sealed class Ends : Carrow.CarrowEventConsumer
    {
        public bool WasConnected { get; private set; }
        public bool Lost { get; private set; }

        public void OnDisconnect() => Lost = true;

        public void OnPacket(ServerToClient packet) { }

        public void OnConnect() => WasConnected = true;

        public void OnConnectFail() { }

        public void OnLogMessage(Carrow.CarrowLogLevel level, string message) { }

        public void OnLogException(Exception exception) { }
    }
}
