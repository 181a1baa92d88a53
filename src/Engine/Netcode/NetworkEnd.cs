using Engine.Entities;

namespace Engine.Netcode;

/// <summary>Base of the server and the client. It is a singleton of every networked world.</summary>
public abstract class NetworkEnd : IComponent, IDisposable
{
    /// <summary>Number of ticks between two snapshots.</summary>
    protected internal const int SnapshotInterval = 2;

    private protected readonly World world;
    private protected readonly INetwork network;
    private protected readonly Mailbox mailbox;
    private protected readonly SnapshotCoder coder;
    private protected readonly BitWriter writer = new();
    private protected readonly List<ConnectionEvent> events = [];
    private protected readonly ulong version;

    /// <param name="rulesVersion">A number that differs between programs whose content would give different
    /// results.</param>
    private protected NetworkEnd(World world, Protocol protocol, ulong rulesVersion, INetwork network)
    {
        this.world = world;
        this.network = network;
        Protocol = protocol;
        version = protocol.Version ^ rulesVersion;
        Records = new EntityRecords(world, protocol);
        mailbox = new Mailbox(world, protocol, Records);
        coder = new SnapshotCoder(protocol);

        var rate = new TickRate();
        world.SetSingleton(rate with { NetworkTickRate = rate.SimulationTickRate / SnapshotInterval });
        world.Create<NetworkEnd>(this);
    }

    public Protocol Protocol { get; }
    public EntityRecords Records { get; }

    /// <summary>The events of this frame, in order. The list is complete once <see cref="NetworkReceiveSystem"/> has
    /// run.</summary>
    public List<ConnectionEvent> Events { get; } = [];

    private protected int TicksPerSecond => world.Singleton<TickRate>().SimulationTickRate;

    internal void Receive()
    {
        mailbox.DropUnread();
        Poll();
        Events.Clear();
        Events.AddRange(events);
        events.Clear();
    }

    private protected abstract void Poll();
    internal abstract void Send();
    public abstract void Dispose();
}

/// <summary>Receives what has arrived. It runs first in a frame.</summary>
[RunsIn(WorldKind.Client | WorldKind.Server), NeedsConnection]
[InGroup<SimulationGroup>(First = true)]
public sealed class NetworkReceiveSystem : SystemBase
{
    protected override void OnCreate() => Require<NetworkEnd>();

    protected override void OnUpdate() => World.Singleton<NetworkEnd>().Receive();
}

/// <summary>Sends the results of a frame's ticks, after they have run.</summary>
[RunsIn(WorldKind.Client | WorldKind.Server), NeedsConnection]
[InGroup<SimulationGroup>(Last = true)]
[Before<LateSimulationGroup>]
public sealed class NetworkSendSystem : SystemBase
{
    protected override void OnCreate() => Require<NetworkEnd>();

    protected override void OnUpdate() => World.Singleton<NetworkEnd>().Send();
}
