/*
 * Wraps each client connection in a Line, which holds events in two queues, one per direction,
 * until they are due on the inner network's clock. Servers are passed through unchanged, because
 * the client's Line already delays both what it sends and what it receives. Poll sends what is
 * due, polls the inner transport with the Line itself as listener, and then hands the arrivals
 * that are due to the caller's listener.
 */
using System.Net;
using Engine.Maths;

namespace Engine.Netcode;

/// <summary>Adds delay and loss to the connections of another network. With the same seed, the same packets are
/// lost.</summary>
public sealed class PoorNetwork(INetwork inner, LineQuality quality, uint seed) : INetwork
{
    readonly double start = inner.Now;
    XorShift random = XorShift.At(Math.Max(1, seed)); // 0 would lose every packet

    /// <summary>The current quality. It may be changed while connections are open.</summary>
    public LineQuality Quality { get; set; } = quality;
    public double Now => inner.Now;

    /// <summary>Seconds since this object was created.</summary>
    public double Age => Now - start;

    /// <summary>
    /// From is included and To is not, so the default of 0 to 0 never cuts anything.
    /// </summary>
    bool IsCut => Age >= Quality.Cut.From && Age < Quality.Cut.To;

    public ITransport Listen(IPEndPoint address) => inner.Listen(address);

    public ITransport Connect(IPEndPoint server, string ticket) => new Line(this, () => inner.Connect(server, ticket));

    /// <summary>
    /// Drawn when a packet is queued, so a later change of Quality doesn't move the packets already
    /// waiting.
    /// </summary>
    double NextDelay() => Quality.Delay + Quality.Jitter * random.NextFloat(-1, 1);

    bool Happens(double share) => random.NextFloat() < share;

    /// <summary>The packets that are being sent in one direction.</summary>
    sealed class Direction(PoorNetwork network)
    {
        /// <summary>
        /// Order breaks ties, since the queue alone doesn't keep entries of equal priority in the
        /// order they were added.
        /// </summary>
        readonly PriorityQueue<TransportEvent, (double Due, long Order)> packets = new(256);
        double lastReliable;
        long order;

        public void Add(TransportEvent sent)
        {
            if (sent.IsReliable)
            {
                // Each loss delays the packet, and all reliable ones after it, by the time until the sender notices.
                var due = network.Now + network.NextDelay();
                // With a Delay of 0.04 and no jitter, one loss makes the packet due after 0.12
                // seconds, two after 0.2.
                while (network.Happens(network.Quality.Loss))
                    due += 2 * network.Quality.Delay;
                // Jitter could make this packet due before the previous reliable one; the maximum
                // keeps them in order.
                lastReliable = Math.Max(lastReliable, due);
                packets.Enqueue(sent, (lastReliable, order++));
            }
            else if (network.IsCut || network.Happens(network.Quality.Loss))
                sent.Release();
            else
            {
                // The double gets its own rented buffer, because each of the two packets is
                // released separately.
                if (network.Happens(network.Quality.Doubles))
                    packets.Enqueue(
                        TransportEvent.Packet(sent.Link, sent.Bytes, false),
                        (network.Now + network.NextDelay(), order++)
                    );
                packets.Enqueue(sent, (network.Now + network.NextDelay(), order++));
            }
        }

        /// <summary>
        /// Removes the earliest packet only once it is due. During a cut everything stays queued,
        /// so reliable packets arrive late instead of being lost.
        /// </summary>
        public bool TryTake(out TransportEvent arrived) =>
            packets.TryPeek(out arrived, out var when)
            && !network.IsCut
            && when.Due <= network.Now
            && packets.TryDequeue(out arrived, out _);
    }

    sealed class Line(PoorNetwork network, Func<ITransport> connect) : ITransport, ITransportListener
    {
        readonly Direction up = new(network),
            down = new(network);
        ITransport? inner;

        public int Port => inner?.Port ?? 0;

        public void Poll(ITransportListener listener)
        {
            // Connecting waits for the first Poll outside a cut; until then Port is 0.
            if (!network.IsCut)
                inner ??= connect();
            Flush();
            inner?.Poll(this);
            while (down.TryTake(out var arrived))
                arrived.Tell(listener);
        }

        public void Send(int link, ReadOnlySpan<byte> packet, bool isReliable) =>
            up.Add(TransportEvent.Packet(link, packet, isReliable));

        public void Flush()
        {
            while (up.TryTake(out var sent))
            {
                inner?.Send(sent.Link, sent.Bytes, sent.IsReliable);
                // Tell releases a packet by itself, but here the bytes go to Send, so the buffer
                // is returned afterwards.
                sent.Release();
            }

            inner?.Flush();
        }

        public void Close(int link, DisconnectReason reason) => inner?.Close(link, reason);

        public void Dispose() => inner?.Dispose();

        void ITransportListener.OnOpened(int link, string ticket) => down.Add(TransportEvent.Opened(link, ticket));

        void ITransportListener.OnPacket(int link, ReadOnlySpan<byte> packet, bool isReliable) =>
            down.Add(TransportEvent.Packet(link, packet, isReliable));

        void ITransportListener.OnClosed(int link, DisconnectReason reason) =>
            down.Add(TransportEvent.Closed(link, reason));
    }
}
