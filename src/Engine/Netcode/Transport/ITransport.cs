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

/// <summary>What packets travel over: real sockets, or memory.</summary>
public interface INetwork
{
    /// <summary>Seconds, on the clock by which packets travel here.</summary>
    double Now { get; }

    /// <summary>Port 0 takes any that is free.</summary>
    ITransport Listen(IPEndPoint address);

    /// <summary>Its one link is opened or closed in a later <see cref="ITransport.Poll"/>.</summary>
    ITransport Connect(IPEndPoint server);
}

/// <summary>One end of some links. Disposing it closes them all.</summary>
public interface ITransport : IDisposable
{
    int Port { get; }

    /// <summary>Tells what has happened since the last call, on the calling thread.</summary>
    void Poll(ITransportListener listener);

    /// <param name="isReliable">Arrives once and in order; any other packet may be lost, doubled or overtaken.</param>
    void Send(int link, ReadOnlySpan<byte> packet, bool isReliable);

    /// <summary>Lets what was sent leave now.</summary>
    void Flush();

    /// <summary>The other end is told the reason; this one hears no more of the link.</summary>
    void Close(int link, DisconnectReason reason);
}

public interface ITransportListener
{
    void OnOpened(int link);
    void OnPacket(int link, ReadOnlySpan<byte> packet, bool isReliable);
    void OnClosed(int link, DisconnectReason reason);
}

public static class NetworkTimeouts
{
    /// <summary>Seconds without a packet after which a link counts as lost.</summary>
    public const double Silence = 8;

    /// <summary>The same for a client that is loading a level, which may hold its frames up.</summary>
    public const double SilenceWhileLoading = 30;

    /// <summary>Seconds for which a client tries to reach a server.</summary>
    public const double Connect = 10;
}
