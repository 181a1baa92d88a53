/*
 * Tests the UDP transport with real sockets on the loopback address. The client connects to a
 * Wire, which passes datagrams on to the server and back and can alter, drop or add some. Nothing
 * moves by itself: Until carries the waiting datagrams and polls both ends until a condition
 * holds, and the two Listeners record what arrives. A test calls Connect first, then sends through
 * either end or the wire, waits with Until and compares the records.
 */
using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Engine.Hosting;
using Engine.Netcode;

namespace Engine.Tests;

public sealed class UdpNetworkTests : IDisposable
{
    readonly UdpNetwork network = new();
    readonly ITransport server;
    readonly Listener atServer = new(),
        atClient = new();
    readonly Wire wire;
    /// <summary>
    /// Set by Connect. Dispose uses it without a check, so every test has to connect.
    /// </summary>
    ITransport client = null!;

    public UdpNetworkTests()
    {
        // Port 0 lets the system choose a free port. The wire needs that number, so the server
        // must listen first.
        server = network.Listen(new IPEndPoint(IPAddress.Loopback, 0));
        wire = new Wire(server.Port);
    }

    public void Dispose()
    {
        client.Dispose();
        wire.Dispose();
        server.Dispose();
    }

    [Theory]
    [InlineData("an invitation's secret")]
    [InlineData("")]
    public void A_link_opens_once_on_each_end_and_only_the_server_gets_the_ticket(string ticket)
    {
        Connect(ticket);

        Assert.Equal([ticket], atServer.Tickets);
        Assert.Equal([""], atClient.Tickets);
    }

    /// <summary>
    /// Sixty more sockets each repeat the client's recorded request 400 times, straight to the
    /// server. Each address may open just one link however often it asks.
    /// </summary>
    [Fact]
    public void A_request_that_a_slow_server_gets_many_times_opens_one_link()
    {
        Connect("");
        var address = new IPEndPoint(IPAddress.Loopback, server.Port);
        var others = Enumerable.Range(0, 60).Select(_ => new UdpClient(new IPEndPoint(IPAddress.Loopback, 0))).ToList();
        foreach (var other in others)
        {
            // The fault shows when a request arrives while the server accepts the one before.
            var sending = new Thread(() =>
            {
                for (var i = 0; i < 400; i++)
                    other.Send(wire.FirstUp, address);
            });
            sending.Start();
            var opened = atServer.Tickets.Count;
            // Polling goes on while the other thread sends, so requests keep arriving during the
            // acceptance.
            while (sending.IsAlive)
                server.Poll(atServer);
            Until(() => atServer.Tickets.Count > opened);
        }
        // Waits a little longer, so that a second link opened by late copies would still be
        // counted.
        var end = network.Now + 0.2;
        Until(() => network.Now > end);

        Assert.Equal(others.Count + 1, atServer.Tickets.Count);
        others.ForEach(other => other.Dispose());
    }

    [Fact]
    public void Who_only_knows_the_address_of_a_player_can_neither_end_their_link_nor_block_it()
    {
        Connect("");
        // One packet that arrives proves that the link works before it is disturbed.
        server.Send(atServer.Link, [1], true);
        Until(() => atClient.Packets.Count == 1);

        // The same client seems to ask for another link, somewhat later.
        byte[] request = [.. wire.FirstUp[..^8], .. new byte[8]];
        // Bytes 5 to 12 hold the time of the request. It is raised so that the request doesn't
        // pass for a repetition of the first one.
        var time = request.AsSpan(5, 8);
        BinaryPrimitives.WriteInt64LittleEndian(time, BinaryPrimitives.ReadInt64LittleEndian(time) + 10_000_000);
        wire.ToServer(request);

        // Whoever sends the next reliable packets first takes the place of the true ones.
        for (ushort number = 0; number < 64; number++)
        {
            byte[] junk = [2, (byte)number, 0, 2, 12, 0, .. new byte[12]];
            wire.ToServer(junk);
            wire.ToClient(junk);
        }

        Until(() => network.Now > 1);
        // Both ends now send for real. The packets must arrive in order with none of the junk
        // between them, and neither end may have closed or opened a link.
        server.Send(atServer.Link, [2], true);
        client.Send(atClient.Link, [3], true);
        Until(() => atClient.Packets.Count > 1 && atServer.Packets.Count > 0);

        Assert.Equal([1, 2], atClient.Packets.Select(packet => packet[0]));
        Assert.Equal([3], atServer.Packets.Select(packet => packet[0]));
        Assert.Empty(atServer.Closed);
        Assert.Empty(atClient.Closed);
        Assert.Single(atServer.Tickets);
    }

    [Fact]
    public void Who_has_come_to_another_address_soon_learns_that_the_link_is_gone()
    {
        Connect("");
        server.Send(atServer.Link, [1], true);
        Until(() => atClient.Packets.Count == 1);

        var start = network.Now;
        // The server sees the client's next datagrams come from a port that it doesn't know, and
        // the client must be told so well before its own time limit.
        wire.ChangeAddress();
        Until(() => atClient.Closed.Count > 0);

        // By silence alone, a link ends after 8 seconds.
        Assert.InRange(network.Now - start, 0, 7);
    }

    [Fact]
    public void While_the_server_is_silent_nobody_else_can_speak_in_its_name()
    {
        Connect("");
        server.Send(atServer.Link, [1], true);
        Until(() => atClient.Packets.Count == 1);

        // The wire still takes the server's datagrams but drops them, so for 2.5 seconds the
        // client hears nothing.
        wire.IsServerSilent = true;
        var end = network.Now + 2.5;
        Until(() => network.Now > end);
        // Tries each first byte from 0 to 127, so that short packets of many kinds reach the
        // client; none may be delivered or end the link.
        for (byte first = 0; first < 128; first++)
            wire.ToClient([first, 9, 9, 9, 9]);
        wire.IsServerSilent = false;
        server.Send(atServer.Link, [2], true);
        Until(() => atClient.Packets.Count > 1 || atClient.Closed.Count > 0);

        Assert.Equal([1, 2], atClient.Packets.Select(packet => packet[0]));
        Assert.Empty(atClient.Closed);
    }

    [Fact]
    public void A_client_from_before_links_had_secrets_is_told_that_it_is_too_old()
    {
        // Shortens every datagram of the client by its last eight bytes. This must be set before
        // Connect, since the first request already counts.
        wire.Up = datagram => datagram[..^8];

        Connect("");

        Assert.Equal([DisconnectReason.BadProtocolVersion], atClient.Closed);
        Assert.Empty(atServer.Tickets);
    }

    /// <summary>
    /// With 0 the last eight bytes of the request are missing and the server refuses it by itself.
    /// With 8 the request is whole, so a link opens and the test closes it.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(8)]
    public void Who_asks_for_a_link_and_is_refused_gets_less_than_they_have_sent(int secretBytes)
    {
        Connect("");
        var ownLink = atServer.Link;
        using var stranger = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var request = wire.FirstUp[..^(8 - secretBytes)];
        stranger.Send(request, new IPEndPoint(IPAddress.Loopback, server.Port));
        var answers = new List<byte[]>();
        var from = new IPEndPoint(IPAddress.Loopback, 0);
        var end = network.Now + 1;

        Until(() =>
        {
            // The listener's link changes as soon as the stranger's is opened, which is the sign
            // to close that one and leave the client's own alone.
            if (atServer.Link != ownLink)
                server.Close(atServer.Link, DisconnectReason.HandshakeTimeout);
            while (stranger.Available > 0)
                answers.Add(stranger.Receive(ref from));
            return network.Now > end;
        });

        // There is a single answer, and it is no longer than the request.
        Assert.Single(answers);
        Assert.InRange(answers[0].Length, 1, request.Length);
    }

    [Fact]
    public void Packets_that_make_no_sense_are_counted_in_the_log_and_not_listed()
    {
        const byte SizeProbe = 10;
        Connect("");
        // Log lines may be written on another thread than the test's, so they are collected in a
        // concurrent queue.
        var lines = new ConcurrentQueue<string>();
        Log.Written += Keep;

        // The library's complaint names the two numbers that should be the same.
        for (byte number = 0; lines.Count < 2 && number < 20; number++)
        {
            // The number at the start ends in 1, 1, 1 and the one near the end in 2, 2, 2, so they
            // never match and each packet brings a complaint. The first is logged at once and the
            // next line comes at the tenth.
            wire.ToServer([SizeProbe, number, 1, 1, 1, .. new byte[1091], number, 2, 2, 2, .. wire.FirstUp[^8..]]);
            Thread.Sleep(5);
        }
        SpinWait.SpinUntil(() => lines.Count > 1, TimeSpan.FromSeconds(20));
        Log.Written -= Keep;

        Assert.Equal(2, lines.Count);
        Assert.Contains("(10 times so far)", lines.Last());

        void Keep(LogLine line)
        {
            if (line.Message.Contains("match socket"))
                lines.Enqueue(line.Message);
        }
    }

    /// <summary>
    /// Returns when the client's link has opened or been refused, so tests of a refusal can use it
    /// too.
    /// </summary>
    void Connect(string ticket)
    {
        client = network.Connect(new IPEndPoint(IPAddress.Loopback, wire.Port), ticket);
        Until(() => atClient.Tickets.Count + atClient.Closed.Count > 0);
    }

    /// <summary>
    /// Gives up after 10 seconds without failing, so the assertions that follow must notice that
    /// the condition wasn't reached. The condition is checked before anything is moved.
    /// </summary>
    void Until(Func<bool> isDone)
    {
        for (var end = network.Now + 10; !isDone() && network.Now < end; Thread.Sleep(1))
        {
            wire.Carry();
            server.Poll(atServer);
            client.Poll(atClient);
        }
    }

    sealed class Listener : ITransportListener
    {
        /// <summary>
        /// Holds the link opened last, so a test that needs an earlier one has to keep its number.
        /// </summary>
        public int Link { get; private set; }
        public List<string> Tickets { get; } = [];
        public List<byte[]> Packets { get; } = [];
        public List<DisconnectReason> Closed { get; } = [];

        public void OnOpened(int link, string ticket)
        {
            Link = link;
            Tickets.Add(ticket);
        }

        /// <summary>
        /// The span can't be kept beyond the call, so its bytes are copied.
        /// </summary>
        public void OnPacket(int link, ReadOnlySpan<byte> packet, bool isReliable) => Packets.Add(packet.ToArray());

        public void OnClosed(int link, DisconnectReason reason) => Closed.Add(reason);
    }

    /// <summary>Stands between a client and a server. Each takes it for the other, so what it sends looks as if it were
    /// sent in their names.</summary>
    sealed class Wire(int serverPort) : IDisposable
    {
        /// <summary>
        /// The client talks to this socket, and the server sees only the address of the other one.
        /// </summary>
        readonly UdpClient clientSide = new(new IPEndPoint(IPAddress.Loopback, 0));
        UdpClient serverSide = new(new IPEndPoint(IPAddress.Loopback, 0));
        readonly IPEndPoint server = new(IPAddress.Loopback, serverPort);
        /// <summary>
        /// Filled in by Receive with the address of whoever sent last, so nothing can go to the
        /// client before it has sent something.
        /// </summary>
        IPEndPoint client = new(IPAddress.Loopback, 0);

        public int Port => ((IPEndPoint)clientSide.Client.LocalEndPoint!).Port;
        /// <summary>
        /// The first datagram of the client as it was sent, before Up changes it. Tests repeat or
        /// vary it.
        /// </summary>
        public byte[] FirstUp { get; private set; } = [];
        public Func<byte[], byte[]> Up { get; set; } = datagram => datagram;
        public bool IsServerSilent { get; set; }

        public void Carry()
        {
            while (clientSide.Available > 0)
            {
                var datagram = clientSide.Receive(ref client);
                if (FirstUp.Length == 0)
                    FirstUp = datagram;
                ToServer(Up(datagram));
            }

            // Receive overwrites the address it is given, so it gets a local variable and the
            // field keeps pointing at the server.
            var from = server;
            // The datagram is taken from the socket before the silence is checked, so what comes
            // during it is lost and not delivered later.
            while (serverSide.Available > 0)
                if (serverSide.Receive(ref from) is var datagram && !IsServerSilent)
                    ToClient(datagram);
        }

        /// <summary>Lets the client seem to send from another port, as after a change of networks.</summary>
        public void ChangeAddress()
        {
            // Answers still on their way to the old port are lost with its socket.
            serverSide.Dispose();
            serverSide = new(new IPEndPoint(IPAddress.Loopback, 0));
        }

        public void ToServer(byte[] datagram) => serverSide.Send(datagram, server);

        public void ToClient(byte[] datagram) => clientSide.Send(datagram, client);

        public void Dispose()
        {
            clientSide.Dispose();
            serverSide.Dispose();
        }
    }
}
