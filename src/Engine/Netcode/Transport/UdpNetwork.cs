using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Engine.Hosting;
using LiteNetLib;

namespace Engine.Netcode;

/// <summary>The real network. Its sockets have their own threads, so that connections survive long frames.</summary>
public sealed class UdpNetwork : INetwork
{
    readonly long start = Stopwatch.GetTimestamp();

    static UdpNetwork() => NetDebug.Logger = new LibraryLog();

    /// <summary>When true, sockets are closed as if the program had crashed: the other side is not told.</summary>
    public bool ClosesSilently { get; set; }

    public double Now => Stopwatch.GetElapsedTime(start).TotalSeconds;

    public ITransport Listen(IPEndPoint address) => new Socket(this, address, isServer: true);

    public ITransport Connect(IPEndPoint server, string ticket)
    {
        var socket = new Socket(
            this,
            new IPEndPoint(IPAddress.IsLoopback(server.Address) ? IPAddress.Loopback : IPAddress.Any, 0),
            isServer: false
        );
        socket.Connect(server, ticket);
        return socket;
    }

    /// <summary>Takes the messages of the library, which writes one for each packet that it can't read.</summary>
    sealed class LibraryLog : INetLogger
    {
        public void WriteNet(NetLogLevel level, string str, params object[] args) =>
            Log.Counted(
                LogLevel.Warning,
                $"A match socket reports a problem of the kind {level}",
                $": {(args.Length == 0 ? str : string.Format(str, args))}"
            );
    }

    sealed class Socket : ITransport, ILiteNetEventListener
    {
        /// <summary>Size of the largest packet with the header of the library and the link's secret. Every route can
        /// carry packets of this size.</summary>
        const int DatagramBytes = Packets.MaxBytes + 32;
        const int AttemptMilliseconds = 500;
        const int MaxLinks = 256;

        /// <summary>The greatest number of reliable packets that may wait for a peer that doesn't confirm
        /// them.</summary>
        const int MaxQueued = 1024;

        readonly UdpNetwork network;
        readonly LinkGuard guard;
        readonly LiteNetManager manager;
        readonly Dictionary<int, LiteNetPeer> peers = [];
        readonly bool isServer;
        readonly IDisposable? realTime = GameHost.Current?.BeginOutsideWork();
        ITransportListener listener = null!;
        int lastLink;

        public Socket(UdpNetwork network, IPEndPoint address, bool isServer)
        {
            this.network = network;
            this.isServer = isServer;
            guard = new LinkGuard(isServer);
            manager = new LiteNetManager(this, guard)
            {
                AutoRecycle = true,
                IPv6Enabled = false,
                MtuOverride = DatagramBytes - LinkGuard.Bytes,
                MaxFragmentsCount = 4,
                DisconnectTimeout = (int)(NetworkTimeouts.Silence * 1000),
                ReconnectDelay = AttemptMilliseconds,
                MaxConnectAttempts = (int)(NetworkTimeouts.Connect * 1000 / AttemptMilliseconds),
            };
            if (manager.Start(address.Address, IPAddress.IPv6Loopback, address.Port))
                return;

            realTime?.Dispose();
            throw new IOException($"Can't listen on {address}. Is another server running there?");
        }

        public int Port => manager.LocalPort;

        public void Connect(IPEndPoint server, string ticket) => AddPeer(manager.Connect(server, ticket), guard.Secret);

        public void Poll(ITransportListener listener)
        {
            this.listener = listener;
            manager.PollEvents();
        }

        public void Send(int link, ReadOnlySpan<byte> packet, bool isReliable)
        {
            if (!peers.TryGetValue(link, out var peer))
                return;
            if (isReliable && peer.GetPacketsCountInReliableQueue(true) > MaxQueued)
                manager.DisconnectPeerForce(peer);
            else
                peer.Send(packet, isReliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable);
        }

        public void Flush() => manager.TriggerUpdate();

        public void Close(int link, DisconnectReason reason)
        {
            if (!peers.Remove(link, out var peer))
                return;

            // The library repeats the reason until the peer confirms it. One who has only asked for a link may have
            // forged their address, whose owner never would.
            if (peer.Tag is LinkGuard.Link { HasAnswered: false } && isServer)
                manager.DisconnectPeerForce(peer);
            else
                manager.DisconnectPeer(peer, [(byte)reason]);
        }

        public void Dispose()
        {
            manager.Stop(!network.ClosesSilently);
            realTime?.Dispose();
        }

        /// <summary>Gives a peer a link number. The library reuses its own numbers, but links must never have the
        /// same.</summary>
        int AddPeer(LiteNetPeer peer, ulong secret)
        {
            peer.Tag = new LinkGuard.Link(++lastLink, secret);
            peers[lastLink] = peer;
            return lastLink;
        }

        public void OnConnectionRequest(LiteConnectionRequest request)
        {
            if (!isServer || peers.Count >= MaxLinks)
            {
                request.RejectForce();
                return;
            }

            var ticket = request.Data.TryGetString(out var text) ? text : "";
            if (!request.Data.TryGetULong(out var secret))
            {
                // Whoever sends no secret is no client of this kind. They are told once, and nothing is kept of them.
                request.RejectForce([(byte)DisconnectReason.BadProtocolVersion]);
                return;
            }

            // A slow server also finds the requests that a client has repeated, and gets the same peer for each.
            var peer = request.Accept();
            if (peer.Tag == null)
                listener.OnOpened(AddPeer(peer, secret), ticket);
        }

        public void OnPeerConnected(LiteNetPeer peer)
        {
            if (!isServer && peer.Tag is LinkGuard.Link link)
                listener.OnOpened(link.Number, "");
        }

        public void OnNetworkReceive(LiteNetPeer peer, NetPacketReader reader, DeliveryMethod method)
        {
            if (peer.Tag is LinkGuard.Link link && peers.ContainsKey(link.Number))
                listener.OnPacket(
                    link.Number,
                    reader.GetRemainingBytesSpan(),
                    method == DeliveryMethod.ReliableOrdered
                );
        }

        public void OnPeerDisconnected(LiteNetPeer peer, DisconnectInfo info)
        {
            if (peer.Tag is LinkGuard.Link link && peers.Remove(link.Number))
                listener.OnClosed(link.Number, ReasonOf(info));
        }

        static DisconnectReason ReasonOf(DisconnectInfo info) =>
            info.Reason switch
            {
                LiteNetLib.DisconnectReason.RemoteConnectionClose
                or LiteNetLib.DisconnectReason.ConnectionRejected
                    when info.AdditionalData is { AvailableBytes: 1 } told => TransportEvent.AsSeenByPeer(
                    (DisconnectReason)told.GetByte()
                ),
                LiteNetLib.DisconnectReason.RemoteConnectionClose or LiteNetLib.DisconnectReason.ConnectionRejected =>
                    DisconnectReason.ClosedByRemote,
                LiteNetLib.DisconnectReason.ConnectionFailed => DisconnectReason.MaxConnectionAttempts,
                LiteNetLib.DisconnectReason.InvalidProtocol => DisconnectReason.BadProtocolVersion,
                _ => DisconnectReason.Timeout,
            };

        public void OnNetworkError(IPEndPoint endPoint, SocketError error) =>
            Log.Once(LogLevel.Warning, $"A match socket reports {error}.");

        public void OnNetworkReceiveUnconnected(
            IPEndPoint remote,
            NetPacketReader reader,
            UnconnectedMessageType type
        ) { }

        public void OnNetworkLatencyUpdate(LiteNetPeer peer, int latency) { }
    }
}
