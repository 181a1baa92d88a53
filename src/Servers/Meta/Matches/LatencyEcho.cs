using System.Net;
using System.Net.Sockets;

namespace Pexa.Servers;

/// <summary>Sends each small datagram back to its sender, so that a client can measure its latency to the match
/// servers.</summary>
sealed class LatencyEcho : IDisposable
{
    readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    volatile bool _isDisposed;

    public LatencyEcho()
    {
        _socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        Address = _socket.LocalEndPoint!.ToString()!;
        new Thread(Answer) { IsBackground = true, Name = "Latency echo" }.Start();
    }

    public string Address { get; }

    public void Dispose()
    {
        _isDisposed = true;
        _socket.Dispose();
    }

    void Answer()
    {
        var bytes = new byte[256];
        var own = _socket.LocalEndPoint;
        EndPoint sender = new IPEndPoint(IPAddress.Any, 0);
        while (!_isDisposed)
        {
            try
            {
                var length = _socket.ReceiveFrom(bytes, ref sender);
                // A datagram in this socket's own name would be answered without end.
                if (!sender.Equals(own))
                    _socket.SendTo(bytes, length, SocketFlags.None, sender);
            }
            catch (Exception error) when (error is SocketException or ObjectDisposedException)
            {
                // The sender is gone, the datagram was too long, or the socket was closed.
            }
        }
    }
}
