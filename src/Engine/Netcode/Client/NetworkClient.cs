using Engine.Entities;
using Engine.Hosting;

namespace Engine.Netcode;

/// <summary>Makes a world the client of a server. It connects on a <see cref="ConnectRequest"/>, keeps copies of the
/// server's entities, and runs the ticks ahead of the server. When the connection ends, the world stays as it was
/// last.</summary>
public sealed partial class NetworkClient : NetworkEnd, ITransportListener
{
    /// <summary>Each command is sent again with this many later ones, in case its packet is lost.</summary>
    const int Repeats = 4;

    /// <summary>Seconds between two reports while no ticks run.</summary>
    const double IdleReports = 0.03;

    readonly PredictedTicks ticks;
    readonly CommandClock clock = new();
    readonly CommandLog commands;
    ITransport? transport;
    int link;
    double heardAt,
        reportedAt;
    NetworkTick reportedTick;

    /// <summary>Create it after the world's systems.</summary>
    /// <inheritdoc cref="NetworkEnd(World, Netcode.Protocol, ulong, INetwork)"/>
    public NetworkClient(World world, Protocol protocol, ulong rulesVersion, INetwork network)
        : base(world, protocol, rulesVersion, network)
    {
        commands = CommandLog.For(protocol, Records);
        Replicas = new Replicas(world, protocol, Records, commands);
        ticks = new PredictedTicks(world, this, clock, commands);
        world.SetSingleton(new ClientTickRate());
    }

    public NetworkStatistics Statistics { get; } = new();

    /// <summary>The tick of the last snapshot that was applied to the world.</summary>
    public NetworkTick AppliedTick => ticks.Applied;

    /// <summary>When true, ticks continue without snapshots. Otherwise they stop a second after the last one.</summary>
    public bool RunsFree { get; set; }

    internal Replicas Replicas { get; }
    internal Entity Connection { get; private set; }
    internal int OwnId { get; private set; }
    internal int Level => world.TryGet(Connection, out NetworkStreamInGame inGame) ? inGame.Level : 0;

    /// <summary>This machine's time, in ticks.</summary>
    internal double OwnTime => network.Now * TicksPerSecond;

    /// <summary>This machine's time in milliseconds. It starts again from 0 after some weeks.</summary>
    uint Stamp => (uint)(long)(network.Now * 1000);

    public override void Dispose() => Close(DisconnectReason.ConnectionClose);

    private protected override void Poll()
    {
        if (TakeRequest(out DisconnectRequest disconnect))
            Close(disconnect.Reason);
        if (TakeRequest(out ConnectRequest connect))
            Open(connect);

        transport?.Poll(this);
        if (ended is { } reason)
            Close(reason);
        else if (transport != null && Connection.IsNull && network.Now - heardAt > NetworkTimeouts.Connect)
            Close(DisconnectReason.MaxConnectionAttempts);
        else if (!Connection.IsNull && network.Now - heardAt > NetworkTimeouts.Silence)
            Close(DisconnectReason.Timeout);
        if (!Connection.IsNull)
            world.Get<NetworkSnapshotAck>(Connection).Silence = (float)(network.Now - heardAt) * 1000;
    }

    bool TakeRequest<T>(out T request)
        where T : IComponent
    {
        var requests = world.Query<T>();
        if (!world.TryGet(requests.First, out request))
            return false;
        requests.DestroyAll();
        return true;
    }

    void Open(in ConnectRequest request)
    {
        Close(DisconnectReason.ConnectionClose);
        mailbox.Clear();
        ForgetSnapshots();
        commands.Clear();
        clock.Reset();
        ticks.Reset();

        transport = network.Connect(request.Endpoint, request.Ticket);
        heardAt = network.Now;
        events.Add(new ConnectionEvent(0, Entity.Null, ConnectionState.Connecting));
    }

    void Close(DisconnectReason reason)
    {
        ended = null;
        if (transport == null)
            return;

        transport.Close(link, reason);
        transport.Dispose();
        transport = null;
        events.Add(new ConnectionEvent(OwnId, Connection, ConnectionState.Disconnected, reason));
        if (!world.IsDisposed)
            world.Destroy(Connection);
        Connection = Entity.Null;
    }

    /// <summary>Closes the connection at the next <see cref="Poll"/>, because of something that the server
    /// sent.</summary>
    internal void Refuse(DisconnectReason reason, string what)
    {
        Log.Warning($"[{world.Name}] Closing the link: the server sent {what}.");
        ended = reason;
    }

    internal override void Send()
    {
        if (transport == null || Connection.IsNull)
            return;

        Statistics.SecondsConnected += world.Time.Delta;
        if (!mailbox.Outgoing.IsEmpty)
        {
            using var requests = mailbox.Outgoing.Copy();
            foreach (var request in requests)
            {
                Send(mailbox.Pack(request), true);
                world.Destroy(request);
            }
        }

        if (ticks.Commanded != reportedTick || network.Now - reportedAt >= IdleReports)
            SendReport();
        transport.Flush();
    }

    void SendReport()
    {
        var fresh = reportedTick.IsValid ? Math.Max(0, ticks.Commanded.TicksSince(reportedTick)) : 1;
        reportedTick = ticks.Commanded;
        reportedAt = network.Now;

        writer.Start(PacketKind.Report).Bits(Stamp, 32);
        writer.Tick(Newest?.Tick ?? default);
        writer.Word(Level);
        writer.Tick(reportedTick);
        commands.Write(writer, reportedTick, Level == 0 ? 0 : Math.Min(fresh, CommandLog.MaxSent / 2) + Repeats);
        Send(writer.Written, false);
    }

    void Send(ReadOnlySpan<byte> packet, bool isReliable)
    {
        Statistics.BytesSent += packet.Length;
        transport!.Send(link, packet, isReliable);
    }
}
