using System.Net;
using Engine.Entities;
using Engine.Hosting;

namespace Engine.Netcode;

/// <summary>Makes a world the server of its clients. The world must run exactly one tick per frame. If a client sends
/// something invalid, only its own connection is closed.</summary>
public sealed partial class NetworkServer : NetworkEnd, ITransportListener
{
    /// <summary>The greatest number of connections that have neither been admitted nor come with a ticket.</summary>
    const int MaxStrangers = 16;

    readonly ITransport transport;
    readonly List<ClientLink> clients = [];
    readonly Query commanded;
    int lastNetworkId;

    /// <inheritdoc cref="NetworkEnd(World, Netcode.Protocol, ulong, INetwork)"/>
    public NetworkServer(World world, Protocol protocol, ulong rulesVersion, INetwork network, IPEndPoint address)
        : base(world, protocol, rulesVersion, network)
    {
        transport = network.Listen(address);
        commanded = world.Query().All<Replicated, NetworkOwner>().All(protocol.Command.Component);
        replicated = world.Query().All<Replicated>().IncludeDisabled();
        commandReader = CommandLog.For(protocol, Records);
    }

    public int Port => transport.Port;

    /// <summary>The level that the world has loaded, see <see cref="NetworkStreamInGame.LevelOf"/>; 0 for
    /// none.</summary>
    public int Level { get; set; }

    /// <summary>When true, commands may contain what only testers may do.</summary>
    public bool AllowsCheats { get; set; }

    /// <summary>Says whether a ticket belongs to an invited player.</summary>
    public Func<string, bool> IsInvited { get; init; } = _ => false;

    NetworkTick Now => world.Singleton<NetworkTime>().ServerTick;

    /// <summary>Closes a connection. Its entity is destroyed at once; the event follows in the next frame.</summary>
    public void Close(Entity connection, DisconnectReason reason)
    {
        if (ClientOf(connection) is { } client)
            Close(client, reason);
    }

    /// <summary>Called by the game when it knows who has connected. Until then a connection may be closed to make room
    /// for newer ones: that of an invited player only for their own, that of a stranger for those of others.</summary>
    public void Admit(Entity connection) => ClientOf(connection)?.IsAdmitted = true;

    /// <summary>Called by the game when a client has prepared all that it shows of the level, so that its frames are
    /// short. Until then it may be silent for <see cref="NetworkTimeouts.SilenceWhileLoading"/>.</summary>
    public void EndLoading(Entity connection) => ClientOf(connection)?.IsLoading = false;

    /// <summary>Whether a client is in the game and has loaded the server's level. Only then its commands are
    /// used.</summary>
    public bool IsInLevel(Entity connection) => ClientOf(connection) is { } client && IsInLevel(client);

    public override void Dispose() => transport.Dispose();

    private protected override void Poll()
    {
        transport.Poll(this);
        for (var i = clients.Count - 1; i >= 0; i--)
        {
            var client = clients[i];
            var patience = client.IsLoading ? NetworkTimeouts.SilenceWhileLoading : NetworkTimeouts.Silence;
            if (client.NetworkId == 0 && network.Now - client.OpenedAt > NetworkTimeouts.Login)
                Close(client, DisconnectReason.HandshakeTimeout);
            else if (network.Now - client.HeardAt > patience)
                Close(client, DisconnectReason.Timeout);
        }

        FillCommandBuffers();
    }

    void FillCommandBuffers()
    {
        foreach (var row in commanded)
        foreach (var client in clients)
            if (client.NetworkId == row.Get<NetworkOwner>().NetworkId && IsInLevel(client))
                client.Commands.Fill(world, row.Entity, Now.Add(1));
    }

    bool HasJoined(ClientLink client) => world.Has<NetworkStreamInGame>(client.Connection);

    bool IsInLevel(ClientLink client) => Level != 0 && client.Level == Level && HasJoined(client);

    void ITransportListener.OnOpened(int link, string ticket)
    {
        if (!IsInvited(ticket))
            ticket = "";
        MakeRoom(ticket);
        clients.Add(new ClientLink(link, ticket, network.Now, CommandLog.For(Protocol, Records)));
    }

    /// <summary>Closes a connection if too many with the same ticket have not been admitted. Each invited player has
    /// room for one, so they can log in however many connections others open. All strangers share
    /// <see cref="MaxStrangers"/>. Those without a handshake are closed first, and among them the oldest.</summary>
    void MakeRoom(string ticket)
    {
        var waiting = 0;
        ClientLink? leastActive = null;
        foreach (var client in clients)
        {
            if (client.IsAdmitted || client.Ticket != ticket)
                continue;
            waiting++;
            if (leastActive == null || client.NetworkId == 0 && leastActive.NetworkId != 0)
                leastActive = client;
        }

        var isStranger = ticket == "";
        if (waiting < (isStranger ? MaxStrangers : 1))
            return;
        if (isStranger)
            Log.Once(LogLevel.Warning, "Many links are opened to a match server by nobody who plays in it.");
        Close(leastActive!, DisconnectReason.ConnectionClose);
    }

    void ITransportListener.OnClosed(int link, DisconnectReason reason)
    {
        if (ClientOf(link) is { } client)
            Forget(client, reason);
    }

    void ITransportListener.OnPacket(int link, ReadOnlySpan<byte> packet, bool isReliable)
    {
        if (ClientOf(link) is not { } client)
            return;

        client.HeardAt = network.Now;
        var reader = new BitReader(packet);
        var error = (PacketKind)reader.Bits(8) switch
        {
            PacketKind.Hello when client.NetworkId == 0 => ReadHello(ref reader, client),
            PacketKind.Message when client.NetworkId != 0 => ReadMessage(ref reader, client),
            PacketKind.Report when client.NetworkId != 0 => ReadReport(ref reader, client),
            _ => DisconnectReason.ProtocolError,
        };
        if (error is not { } reason)
            return;

        Log.Counted(LogLevel.Warning, $"[{world.Name}] Closing the link of a client: {reason}.");
        Close(client, reason);
    }

    DisconnectReason? ReadHello(ref BitReader reader, ClientLink client)
    {
        var theirs = reader.Bits(32) | (ulong)reader.Bits(32) << 32;
        if (reader.HasFailed || theirs != version)
            return DisconnectReason.BadProtocolVersion;

        client.NetworkId = ++lastNetworkId;
        client.Connection = world.Create(new NetworkId { Value = client.NetworkId });
        events.Add(new ConnectionEvent(client.NetworkId, client.Connection, ConnectionState.Connected));
        writer.Start(PacketKind.Welcome).Word(client.NetworkId);
        transport.Send(client.Link, writer.Written, true);
        return null;
    }

    DisconnectReason? ReadMessage(ref BitReader reader, ClientLink client) =>
        client.Messages.TryTake(network.Now) && mailbox.TryUnpack(ref reader, client.Connection, RpcSender.Client)
            ? null
            : DisconnectReason.InvalidRpc;

    DisconnectReason? ReadReport(ref BitReader reader, ClientLink client)
    {
        if (!client.Reports.TryTake(network.Now))
            return null;

        var stamp = reader.Bits(32);
        var acknowledged = reader.Tick();
        var level = reader.Word();
        var newestCommand = reader.Tick();
        if (reader.HasFailed)
            return DisconnectReason.ProtocolError;

        var next = Now.Add(1);
        client.Acknowledge(acknowledged);
        if (!client.ReportArrival.IsValid || (int)(stamp - client.ReportStamp) > 0)
        {
            client.Level = level;
            client.IsLoading |= level == 0;
            client.ReportStamp = stamp;
            client.ReportedAt = network.Now;
            client.ReportArrival = next;
            client.CommandAge = newestCommand.IsValid ? next.TicksSince(newestCommand) : 0;
        }

        if (IsInLevel(client))
            client.Commands.Read(ref reader, next, TicksPerSecond, AllowsCheats);
        return reader.HasFailed ? DisconnectReason.ProtocolError : null;
    }

    void Close(ClientLink client, DisconnectReason reason)
    {
        transport.Close(client.Link, reason);
        Forget(client, reason);
    }

    void Forget(ClientLink client, DisconnectReason reason)
    {
        clients.Remove(client);
        if (client.NetworkId == 0)
            return;
        world.Destroy(client.Connection);
        events.Add(new ConnectionEvent(client.NetworkId, client.Connection, ConnectionState.Disconnected, reason));
    }

    ClientLink? ClientOf(int link)
    {
        foreach (var client in clients)
            if (client.Link == link)
                return client;
        return null;
    }

    ClientLink? ClientOf(Entity connection)
    {
        foreach (var client in clients)
            if (client.NetworkId != 0 && client.Connection == connection)
                return client;
        return null;
    }
}
