/*
 * Passes events between ends by placing them straight into the other end's queue. Connect pairs a
 * new client end with the server end registered under the port, and both use the same link number.
 * Send and Close then append to the peer's Inbox, and a listener hears nothing until its own end
 * is polled. No locks protect the queues and tables.
 */
using System.Net;

namespace Engine.Netcode;

/// <summary>A perfect network within a single thread. Its clock is set by the caller. <see cref="PoorNetwork"/> adds
/// delay and loss.</summary>
public sealed class MemoryNetwork : INetwork
{
    readonly Dictionary<int, End> servers = [];
    int lastLink;
    int lastPort = 50_000;

    public double Now { get; set; }

    public ITransport Listen(IPEndPoint address)
    {
        var server = new End(this, address.Port != 0 ? address.Port : ++lastPort);
        servers.Add(server.Port, server);
        return server;
    }

    public ITransport Connect(IPEndPoint server, string ticket)
    {
        var client = new End(this, ++lastPort);
        var link = ++lastLink;
        // Only the port is compared, not the address. If no server has it, the client hears so
        // when it is polled.
        if (servers.TryGetValue(server.Port, out var listening))
        {
            client.Open(link, listening, "");
            listening.Open(link, client, ticket);
        }
        else
            client.Inbox.Enqueue(TransportEvent.Closed(link, DisconnectReason.MaxConnectionAttempts));
        return client;
    }

    sealed class End(MemoryNetwork network, int port) : ITransport
    {
        readonly Dictionary<int, End> peers = [];

        public int Port => port;
        public Queue<TransportEvent> Inbox { get; } = [];

        public void Open(int link, End peer, string ticket)
        {
            peers[link] = peer;
            Inbox.Enqueue(TransportEvent.Opened(link, ticket));
        }

        public void Poll(ITransportListener listener)
        {
            while (Inbox.TryDequeue(out var next))
                next.Tell(listener);
        }

        public void Send(int link, ReadOnlySpan<byte> packet, bool isReliable)
        {
            if (peers.TryGetValue(link, out var peer))
                peer.Inbox.Enqueue(TransportEvent.Packet(link, packet, isReliable));
        }

        public void Flush() { }

        /// <summary>
        /// Both ends forget the link at once, so a second Close does nothing. The peer still gets
        /// the packets queued before the closing event.
        /// </summary>
        public void Close(int link, DisconnectReason reason)
        {
            if (!peers.Remove(link, out var peer))
                return;
            peer.peers.Remove(link);
            peer.Inbox.Enqueue(TransportEvent.Closed(link, TransportEvent.AsSeenByPeer(reason)));
        }

        public void Dispose()
        {
            foreach (var link in peers.Keys.ToArray())
                Close(link, DisconnectReason.ConnectionClose);
            // Clients aren't in the table, and one may have the same port number as a server, so
            // an end removes only its own entry.
            if (network.servers.GetValueOrDefault(port) == this)
                network.servers.Remove(port);
        }
    }
}
