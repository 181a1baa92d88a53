using System.Net;
using System.Reactive.Threading.Tasks;
using Engine.Netcode;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The host's side of the waiting room. Each guest says who they are, and is told the port of the match server when the
/// match starts.
/// </summary>
public sealed class RelayHost(INetwork network, long ownPlayerId) : IWaitingGuests, ITransportListener, IDisposable
{
    /// <summary>The largest number of guests. Together with the host they fill a match.</summary>
    public const int MaxGuests = 11;

    const float FarewellSeconds = 2;

    readonly ITransport _driver = network.Listen(new IPEndPoint(IPAddress.Loopback, 0));
    readonly Dictionary<int, HostedPlayer> _guests = [];

    public int Port => _driver.Port;
    public int Count => _guests.Count;
    public IReadOnlyList<HostedPlayer> Players => [.. _guests.Values];

    /// <summary>Handles the packets that have arrived. Call it once a frame.</summary>
    public void Update() => _driver.Poll(this);

    /// <summary>
    /// Set while the match is being started for the guests who are here. Anyone else who connects then is refused.
    /// </summary>
    public bool IsClosed { get; set; }

    public void DisconnectAll()
    {
        foreach (var link in _guests.Keys)
            _driver.Close(link, DisconnectReason.ConnectionClose);
        _guests.Clear();
    }

    /// <summary>
    /// Sends the match server's port to all guests. Each guest disconnects on receiving it; this completes when all
    /// have, or after <see cref="FarewellSeconds"/>.
    /// </summary>
    public Task SendTo(ushort port)
    {
        foreach (var link in _guests.Keys)
            _driver.Send(link, BitConverter.GetBytes(port), isReliable: true);
        _driver.Flush();
        var allGone = Streams.EveryFrame.Where(_ => _guests.Count == 0).AsSignal();
        return allGone.Merge(Streams.After(FarewellSeconds, unscaled: true).AsSignal()).Take(1).ToTask();
    }

    public void Dispose() => _driver.Dispose();

    void ITransportListener.OnOpened(int link, string ticket) => Log.Info("Accepted an incoming connection.");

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
