using System.Buffers;

namespace Engine.Netcode;

/// <summary>An event of a link that has not been reported yet. The memory of a packet is rented, and returned when it
/// is reported or dropped.</summary>
readonly struct TransportEvent
{
    readonly byte[]? bytes;
    readonly int length;
    readonly DisconnectReason? reason;
    readonly string ticket;

    public int Link { get; }
    public bool IsReliable { get; }

    TransportEvent(
        int link,
        bool isReliable,
        byte[]? bytes = null,
        int length = 0,
        DisconnectReason? reason = null,
        string ticket = ""
    )
    {
        Link = link;
        IsReliable = isReliable;
        this.bytes = bytes;
        this.length = length;
        this.reason = reason;
        this.ticket = ticket;
    }

    public ReadOnlySpan<byte> Bytes => bytes.AsSpan(0, length);

    public static TransportEvent Opened(int link, string ticket) => new(link, true, ticket: ticket);

    public static TransportEvent Closed(int link, DisconnectReason reason) => new(link, true, reason: reason);

    public static TransportEvent Packet(int link, ReadOnlySpan<byte> packet, bool isReliable)
    {
        var bytes = ArrayPool<byte>.Shared.Rent(Math.Max(1, packet.Length));
        packet.CopyTo(bytes);
        return new TransportEvent(link, isReliable, bytes, packet.Length);
    }

    /// <summary>The reason that the other side sees. If a link is closed normally, the other side sees that it was
    /// closed remotely.</summary>
    public static DisconnectReason AsSeenByPeer(DisconnectReason reason) =>
        reason == DisconnectReason.ConnectionClose ? DisconnectReason.ClosedByRemote : reason;

    public void Tell(ITransportListener listener)
    {
        if (bytes != null)
            listener.OnPacket(Link, Bytes, IsReliable);
        else if (reason is { } why)
            listener.OnClosed(Link, why);
        else
            listener.OnOpened(Link, ticket);
        Release();
    }

    public void Release()
    {
        if (bytes != null)
            ArrayPool<byte>.Shared.Return(bytes);
    }
}
