/*
 * Sits between a client and its real transport by playing both roles: it is the transport that the
 * client sends through and polls, and the listener that the real one calls back. Connect comes
 * first, as it stores the end that the other calls forward to, and a Poll must have stored the
 * client's listener before a packet or Deliver can reach it.
 */
using System.Net;
using Engine.Netcode;

namespace Pexa.Tests;

/// <summary>Network line of a client, whose packets a test can read and change.</summary>
sealed class TappedLine(INetwork line) : INetwork, ITransport, ITransportListener
{
    ITransport _end = null!;
    ITransportListener _listener = null!;
    int _link;

    public Func<byte[], byte[]> Up { get; set; } = packet => packet;
    public Func<byte[], byte[]> Down { get; set; } = packet => packet;
    public double Now => line.Now;
    public int Port => _end.Port;

    public ITransport Listen(IPEndPoint address) => throw new NotSupportedException();

    public ITransport Connect(IPEndPoint server, string ticket)
    {
        _end = line.Connect(server, ticket);
        return this;
    }

    public void Poll(ITransportListener listener)
    {
        _listener = listener;
        _end.Poll(this);
    }

    public void Send(int link, ReadOnlySpan<byte> packet, bool isReliable) =>
        _end.Send(link, Up(packet.ToArray()), isReliable);

    public void OnPacket(int link, ReadOnlySpan<byte> packet, bool isReliable) =>
        _listener.OnPacket(link, Down(packet.ToArray()), isReliable);

    /// <summary>Gives the client a packet that the server has never sent.</summary>
    public void Deliver(byte[] packet) => _listener.OnPacket(_link, packet, false);

    public void Flush() => _end.Flush();

    public void Close(int link, DisconnectReason reason) => _end.Close(link, reason);

    public void Dispose() => _end.Dispose();

    public void OnOpened(int link, string ticket)
    {
        // Kept so that Deliver can hand in its packet under the link the client was told of.
        _link = link;
        _listener.OnOpened(link, ticket);
    }

    public void OnClosed(int link, DisconnectReason reason) => _listener.OnClosed(link, reason);
}
