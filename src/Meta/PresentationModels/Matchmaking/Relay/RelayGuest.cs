using System.Net;
using Engine.Netcode;

namespace Pexa.Meta.PresentationModels;

/// <summary>A joiner's end of the room, see <see cref="RelayHost"/>.</summary>
public sealed class RelayGuest(INetwork network, IPEndPoint host, HostedPlayer player) : ITransportListener, IDisposable
{
    readonly ITransport _driver = network.Connect(host);

    public bool IsConnected { get; private set; }

    /// <summary>The host has gone, was not there, or has turned this player away.</summary>
    public bool IsOver { get; private set; }

    /// <summary>Where the match is, once the host has started it.</summary>
    public ushort? MatchPort { get; private set; }

    /// <summary>Once a frame.</summary>
    public void Update() => _driver.Poll(this);

    public void Dispose() => _driver.Dispose();

    void ITransportListener.OnOpened(int link)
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
