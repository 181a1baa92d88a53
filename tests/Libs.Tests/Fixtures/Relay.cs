using System.Net;
using System.Net.Sockets;

namespace Kestro.Tests;

/// <summary>Passes bytes between client and server, and can disturb them as networks do: cut the connection in the
/// middle of a frame, or hold everything back for a while.</summary>
sealed class Relay : IDisposable
{
    readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    readonly ManualResetEventSlim _open = new(true);
    readonly List<TcpClient> _ends = [];
    int _cutAfter = -1;

    public Relay(int serverPort)
    {
        _listener.Start();
        Run(() =>
        {
            while (true)
            {
                var client = _listener.AcceptTcpClient();
                var server = new TcpClient("127.0.0.1", serverPort);
                lock (_ends)
                    _ends.AddRange([client, server]);
                Run(() => Pass(client, server, false));
                Run(() => Pass(server, client, true));
            }
        });
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>Cuts the connection after this many more bytes from the server.</summary>
    public void CutAfter(int bytes) => Volatile.Write(ref _cutAfter, bytes);

    public void Hold() => _open.Reset();

    public void LetGo() => _open.Set();

    void Pass(TcpClient from, TcpClient to, bool isAnswer)
    {
        var buffer = new byte[4096];
        for (int read; (read = from.GetStream().Read(buffer)) > 0; )
        {
            if (isAnswer)
                _open.Wait();
            var left = isAnswer ? Volatile.Read(ref _cutAfter) : -1;
            to.GetStream().Write(buffer, 0, left < 0 ? read : Math.Min(left, read));
            if (left < 0)
                continue;
            CutAfter(-1);
            break;
        }
        from.Close();
        to.Close();
    }

    static void Run(Action work) =>
        new Thread(() =>
        {
            try
            {
                work();
            }
            catch (Exception error) when (error is IOException or SocketException or InvalidOperationException)
            {
                // One of the two has closed its connection.
            }
        })
        {
            IsBackground = true,
        }.Start();

    public void Dispose()
    {
        _listener.Stop();
        _open.Set();
        lock (_ends)
            _ends.ForEach(end => end.Close());
    }
}
