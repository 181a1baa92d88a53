using System.Net;
using System.Reactive.Threading.Tasks;
using Engine.Netcode;

namespace Pexa.Meta.PresentationModels;

/// <summary>The host's end of the room in which joiners wait. Each says who he is, and is told the port when the match starts.</summary>
public sealed class RelayHost(INetwork network, long ownPlayerId) : IWaitingGuests, ITransportListener, IDisposable
{
    /// <summary>With the host, a full match.</summary>
    public const int MaxGuests = 11;

    const float FarewellSeconds = 2;

    readonly ITransport _driver = network.Listen(new IPEndPoint(IPAddress.Loopback, 0));
    readonly Dictionary<int, HostedPlayer> _guests = [];

    public int Port => _driver.Port;
    public int Count => _guests.Count;
    public IReadOnlyList<HostedPlayer> Players => [.. _guests.Values];

    /// <summary>Once a frame.</summary>
    public void Update() => _driver.Poll(this);

    /// <summary>The match is being set up for those who are here; while it is, whoever else comes is turned away.</summary>
    public bool IsClosed { get; set; }

    public void DisconnectAll()
    {
        foreach (var link in _guests.Keys)
            _driver.Close(link, DisconnectReason.ConnectionClose);
        _guests.Clear();
    }

    /// <summary>A guest hangs up when he has heard it.</summary>
    public Task SendTo(ushort port)
    {
        foreach (var link in _guests.Keys)
            _driver.Send(link, BitConverter.GetBytes(port), isReliable: true);
        _driver.Flush();
        var allGone = Streams.EveryFrame.Where(_ => _guests.Count == 0).AsSignal();
        return allGone.Merge(Streams.After(FarewellSeconds, unscaled: true).AsSignal()).Take(1).ToTask();
    }

    public void Dispose() => _driver.Dispose();

    void ITransportListener.OnOpened(int link) => Log.Info("Accepted an incoming connection.");

    void ITransportListener.OnPacket(int link, ReadOnlySpan<byte> packet, bool isReliable)
    {
        if (RelayGreeting.Read(packet) is { } guest && HasRoomFor(guest.PlayerId) && _guests.TryAdd(link, guest))
            return;

        _guests.Remove(link);
        _driver.Close(link, DisconnectReason.ApprovalFailure);
    }

    void ITransportListener.OnClosed(int link, DisconnectReason reason)
    {
        Log.Info("Server received disconnect from client");
        _guests.Remove(link);
    }

    bool HasRoomFor(long playerId) =>
        !IsClosed
        && _guests.Count < MaxGuests
        && playerId != ownPlayerId
        && _guests.Values.All(guest => guest.PlayerId != playerId);
}
