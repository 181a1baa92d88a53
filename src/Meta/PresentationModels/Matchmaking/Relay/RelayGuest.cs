using System.Net;
using Engine.Netcode;

namespace Pexa.Meta.PresentationModels;

/// <summary>A guest's connection to the host's waiting room, see <see cref="RelayHost"/>.</summary>
public sealed class RelayGuest(INetwork network, IPEndPoint host, HostedPlayer player) : ITransportListener, IDisposable
{
    readonly ITransport _driver = network.Connect(host, ticket: "");

    public bool IsConnected { get; private set; }

    /// <summary>
    /// True when the connection has ended: the host has left, could not be reached, or has refused this player.
    /// </summary>
    public bool IsOver { get; private set; }

    /// <summary>The port of the match server; null until the host has started the match.</summary>
    public ushort? MatchPort { get; private set; }

    /// <summary>Handles the packets that have arrived. Call it once a frame.</summary>
    public void Update() => _driver.Poll(this);

    public void Dispose() => _driver.Dispose();

    void ITransportListener.OnOpened(int link, string ticket)
    {
        Log.Info($"Player connected to the Host (remoteEndpoint: {host})");
        IsConnected = true;
        _driver.Send(link, RelayGreeting.Write(player), isReliable: true);
    }

    void ITransportListener.OnPacket(int link, ReadOnlySpan<byte> packet, bool isReliable)
    {
        if (packet.Length == sizeof(ushort))
            MatchPort = BitConverter.ToUInt16(packet);
    }

    void ITransportListener.OnClosed(int link, DisconnectReason reason)
    {
        Log.Info("Player got disconnected from the Host");
        IsConnected = false;
        IsOver = true;
    }
}
