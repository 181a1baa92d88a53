/*
 * Talks to a MetaServer over a plain socket, one blocking call at a time. The constructor shakes
 * hands and logs in, and Create then makes the player whose Id the later look-ups need. Requests
 * that want an answer go through Exchange, which reads packets until one carries the id of the
 * request. What it reads on the way is kept in a list, from which Event and TakeEvents serve
 * themselves.
 */
using System.Net.Sockets;
using Carrow;
using CarrowmoorDTO;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Kestro.Networking;
using Kestro.Networking.Proto;
using Kestro.Offline.Proto;
using Pexa.Meta.Network;
using Pexa.Servers;
using pexaDTO;

namespace Kestro.Tests;

/// <summary>Client of a meta server that sends whatever a test wants, checks nothing before and so can lie. It has no
/// frames: each call waits for its answer.</summary>
sealed class BareClient : IDisposable
{
    static readonly MainServerProtocolDefinitionContainer Table = MSPContainer.GetProtocolDefinition();

    readonly MetaServer _server;
    readonly TcpClient _socket;
    readonly PacketEncoder _encoder = new(CarrowConfig.LargestInput, 2048);
    readonly PacketDecoder _decoder = new(2048, 2048, maxPacketSize: 4 << 20);
    /// <summary>
    /// Packets that were read while waiting for something else, oldest first.
    /// </summary>
    readonly List<ServerToClient> _events = [];
    /// <summary>
    /// Counted up before each packet is sent, so the first has id 1 and this is the id of the
    /// newest request.
    /// </summary>
    int _lastId;

    public BareClient(MetaServer server, string device = "someone", int version = 1)
    {
        _server = server;
        // A read that gets nothing for a minute throws, so a silent server fails the test instead
        // of hanging it.
        _socket = new TcpClient("127.0.0.1", server.Port) { NoDelay = true, ReceiveTimeout = 60_000 };
        var greeting = Exchange("HANDSHAKE", new HandshakeRequest { Id = new CarrowConfig().HandshakeId });
        // The password depends on the session token in the greeting, so the handshake has to come
        // before the login.
        var password = SFSProtocol.CreateAuthPassword(
            HandshakeResponse.Parser.ParseFrom(greeting.Load).SessionToken,
            device
        );
        var token = new AuthToken
        {
            Type = AuthType.Device,
            Data = $$"""{"login":"{{device}}","password":"{{password}}"}""",
        };
        // The code is kept and not asserted, so that a test can also look at a login that was
        // refused.
        LoginError = Exchange("LOGIN", new LoginRequest { Version = version, PrimaryAuthToken = token }).ErrorCode;
    }

    public int LoginError { get; }
    /// <summary>
    /// It is 0 until Create has made a player, so Stored has nobody to find before that.
    /// </summary>
    public long Id { get; private set; }

    /// <summary>The client's player as the server has saved them.</summary>
    public Player Stored => _server.FindPlayer(Id)!;

    public BareClient Create(string name = "Pip")
    {
        Id = Ask<ExtendedPlayer>(
            MSP.Request.CREATE_PLAYER,
            new CreatePlayerRequest { DisplayName = name }
        ).PrimaryPlayer.PlayerId;
        return this;
    }

    public Player GetPlayer() => Ask<ExtendedPlayer>(MSP.Request.GET_PLAYER).PrimaryPlayer;

    /// <summary>Sends a request, and returns the error code of the answer; 0 if there was no error.</summary>
    public int Try(MSP.Request request, IMessage? message = null) =>
        Exchange(Table[request].CommandString, message).ErrorCode;

    public void Do(MSP.Request request, IMessage? message = null) => Ask<Empty>(request, message);

    public T Ask<T>(MSP.Request request, IMessage? message = null)
        where T : IMessage<T>, new()
    {
        // The error is checked before parsing. Requests that change state have their answer
        // wrapped together with a state id, so the inner response has to be taken out first; the
        // others carry the message directly.
        var answer = Exchange(Table[request].CommandString, message);
        Assert.True(answer.ErrorCode == 0, $"{request}: {answer.ErrorMessage}");
        return Parse<T>(
            Table[request].isStateChanger ? ResponseAndStateId.Parser.ParseFrom(answer.Load).Response : answer.Load
        );
    }

    public void AcceptOrders()
    {
        // The orders are read anew from the server in each round, so the loop ends when the server
        // has none left. Do asserts success, so a refused order fails the test instead of being
        // tried forever.
        while (Stored.PendingOrders.Orders.FirstOrDefault() is { } order)
            Do(MSP.Request.ACCEPT_PENDING_ORDER, new quibDTO.AcceptOrderRequest { Id = order.Id });
    }

    /// <summary>Takes the oldest event of this name that the server has sent; waits for one if there is none
    /// yet.</summary>
    public T Event<T>(MSP.Event name)
        where T : IMessage<T>, new()
    {
        int index;
        // Packets with other names stay in the list for later calls, so events can be taken in
        // another order than they came.
        while ((index = _events.FindIndex(packet => packet.Cmd == Table[name].CommandString)) < 0)
            _events.Add(Read());
        var load = _events[index].Load;
        _events.RemoveAt(index);
        return Parse<T>(load);
    }

    /// <summary>Drops all events that the server has sent so far, and returns their names.</summary>
    public string[] TakeEvents()
    {
        // The connection keeps the order of packets, so whatever the server wrote before its
        // answer to this ping is in the list once the answer is found.
        Do(MSP.Request.PING);
        string[] names = [.. _events.Select(packet => packet.Cmd)];
        _events.Clear();
        return names;
    }

    /// <summary>
    /// Builds an entry for an offline batch without sending it. The caller picks the id, so gaps
    /// and repeated ids are possible.
    /// </summary>
    public static OfflineRequest Queued(long id, MSP.Request request, IMessage message) =>
        new()
        {
            NewStateId = id,
            Cmd = Table[request].CommandString,
            Data = message.ToByteString(),
        };

    /// <summary>Sends a request without reading the answer.</summary>
    public void Send(MSP.Request request) => Send(Table[request].CommandString, null);

    void Send(string cmd, IMessage? message)
    {
        var packet = new ClientToServer
        {
            Id = ++_lastId,
            Cmd = cmd,
            Load = message?.ToByteString() ?? ByteString.Empty,
        };
        _encoder.Write(packet, _socket.GetStream(), int.MaxValue);
    }

    ServerToClient Exchange(string cmd, IMessage? message)
    {
        Send(cmd, message);
        while (true)
        {
            var answer = Read();
            // A packet with another id is put aside as an event. That includes a late answer to a
            // request sent by the public Send, whose id is lower by now.
            if (answer.Id == _lastId)
                return answer;
            _events.Add(answer);
        }
    }

    ServerToClient Read() => _decoder.Read(_socket.GetStream(), ServerToClient.Parser);

    static T Parse<T>(ByteString load)
        where T : IMessage<T>, new() => new MessageParser<T>(() => new T()).ParseFrom(load);

    public void Dispose() => _socket.Close();
}
