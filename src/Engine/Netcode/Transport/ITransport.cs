using System.Net;

namespace Engine.Netcode;

public enum DisconnectReason
{
    ConnectionClose = 0,
    Timeout = 1,
    MaxConnectionAttempts = 2,
    ClosedByRemote = 3,
    BadProtocolVersion = 4,
    InvalidRpc = 5,
    AuthenticationFailure = 6,
    ProtocolError = 7,
    HandshakeTimeout = 100,
    ApprovalFailure = 101,
    ApprovalTimeout = 102,
}

/// <summary>A network that packets are sent over: real sockets, or memory.</summary>
public interface INetwork
{
    /// <summary>The current time in seconds, on the clock of this network.</summary>
    double Now { get; }

    /// <summary>Listens for connections. Port 0 takes any free port.</summary>
    ITransport Listen(IPEndPoint address);

    /// <summary>Connects to a server. A later <see cref="ITransport.Poll"/> reports whether the connection was opened
    /// or closed.</summary>
    /// <param name="ticket">The player's secret from their invitation, or empty. The server gets it with the first
    /// packet.</param>
    ITransport Connect(IPEndPoint server, string ticket);
}

/// <summary>One side of several connections, which are called links. Disposing it closes them all.</summary>
public interface ITransport : IDisposable
{
    int Port { get; }

    /// <summary>Reports what has happened since the last call, on the calling thread.</summary>
    void Poll(ITransportListener listener);

    /// <param name="isReliable">When true, the packet arrives exactly once and in order. Others may be lost, arrive
    /// twice, or overtake each other.</param>
    void Send(int link, ReadOnlySpan<byte> packet, bool isReliable);

    /// <summary>Sends all waiting packets now.</summary>
    void Flush();

    /// <summary>Closes a link. The other side gets the reason; this side gets no more events of the link.</summary>
    void Close(int link, DisconnectReason reason);
}

public interface ITransportListener
{
    /// <param name="ticket">On a server, the ticket that the client connects with. On a client it is empty.</param>
    void OnOpened(int link, string ticket);
    void OnPacket(int link, ReadOnlySpan<byte> packet, bool isReliable);
    void OnClosed(int link, DisconnectReason reason);
}

public static class NetworkTimeouts
{
    /// <summary>After this many seconds without a packet, a link counts as lost.</summary>
    public const double Silence = 8;

    /// <summary>The same limit for a client that is loading a level and its heroes, which may delay its
    /// frames.</summary>
    public const double SilenceWhileLoading = 30;

    /// <summary>Seconds during which a client tries to reach a server.</summary>
    public const double Connect = 10;

    /// <summary>Seconds that a server gives a client for the handshake, and again for the login. The client sends both
    /// between two frames, and a frame takes long on a slow machine that is loading.</summary>
    public const double Login = 15;
}
