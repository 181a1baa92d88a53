using Engine.Entities;

namespace Engine.Netcode;

/// <summary>What a server and a client have in common. A networked world has one, as a singleton of this type.</summary>
public abstract class NetworkEnd : IComponent, IDisposable
{
    /// <summary>Ticks from one snapshot to the next.</summary>
    protected internal const int SnapshotInterval = 2;

    private protected readonly World world;
    private protected readonly INetwork network;
    private protected readonly Mailbox mailbox;
    private protected readonly SnapshotCoder coder;
    private protected readonly BitWriter writer = new();
    private protected readonly List<ConnectionEvent> events = [];
    private protected readonly ulong version;

    /// <param name="rulesVersion">Differs between two programs whose content would not play alike.</param>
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

    /// <summary>Of this frame, in order; whole once <see cref="NetworkReceiveSystem"/> has run.</summary>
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

/// <summary>First in a frame: takes in what has arrived.</summary>
[RunsIn(WorldKind.Client | WorldKind.Server), NeedsConnection]
[InGroup<SimulationGroup>(First = true)]
public sealed class NetworkReceiveSystem : SystemBase
{
    protected override void OnCreate() => Require<NetworkEnd>();

    protected override void OnUpdate() => World.Singleton<NetworkEnd>().Receive();
}

/// <summary>After the ticks of a frame: sends what they brought.</summary>
[RunsIn(WorldKind.Client | WorldKind.Server), NeedsConnection]
[InGroup<SimulationGroup>(Last = true)]
[Before<LateSimulationGroup>]
public sealed class NetworkSendSystem : SystemBase
{
    protected override void OnCreate() => Require<NetworkEnd>();

    protected override void OnUpdate() => World.Singleton<NetworkEnd>().Send();
}
