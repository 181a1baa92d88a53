using System.Net;
using System.Net.Sockets;
using Engine.Hosting;

namespace Pexa.Servers;

/// <summary>The servers on one port of this machine. While another program runs them, this one uses those. As soon as that program has
/// ended, this one runs them itself.</summary>
public sealed class SharedServers : IDisposable
{
    static readonly TimeSpan RetryDelay = TimeSpan.FromSeconds(1);

    readonly int _port;
    readonly Func<LocalServers> _start;
    readonly Lock _gate = new();
    LocalServers? _own;
    TcpClient? _line;
    bool _isDisposed;

    /// <param name="port">Of the balancer. Port 0 takes any that is free, so nobody else runs servers there.</param>
    /// <param name="start">Starts servers on that port, on whichever thread.</param>
    /// <exception cref="PortTakenException">Something that is no balancer holds the port.</exception>
    public SharedServers(int port, Func<LocalServers> start)
    {
        _port = port;
        _start = start;
        _own = StartUnlessOthersRun();
        if (_own == null)
            new Thread(WaitForTurn) { IsBackground = true, Name = "Waits to run the servers" }.Start();
    }

    /// <summary>Null while another program runs them.</summary>
    public LocalServers? Own
    {
        get
        {
            lock (_gate)
                return _own;
        }
    }

    public void Dispose()
    {
        LocalServers? own;
        lock (_gate)
        {
            _isDisposed = true;
            _line?.Dispose();
            own = _own;
            _own = null;
        }
        own?.Dispose();
    }

    LocalServers? StartUnlessOthersRun()
    {
        if (OthersRun())
            return null;
        try
        {
            return _start();
        }
        catch (IOException)
        {
            // Another program may have found the port free at the same moment, and was faster.
            if (OthersRun())
                return null;
            throw;
        }
    }

    bool OthersRun() => _port != 0 && BalancerServer.Answers(_port);

    void WaitForTurn()
    {
        for (var hasFailed = false; !_isDisposed; )
        {
            WaitForEndOfOthers();
            try
            {
                if (_isDisposed || StartUnlessOthersRun() is not { } own)
                    continue;
                Log.Info("The program that ran the servers has ended. This one runs them now.");
                Keep(own);
                return;
            }
            catch (Exception error)
            {
                if (!hasFailed)
                    Log.Error(
                        $"The program that ran the servers has ended, and this one can't run them: {error.Message}"
                    );
                hasFailed = true;
                Thread.Sleep(RetryDelay);
            }
        }
    }

    /// <summary>Holds a line to the other program's balancer, which breaks when that program ends. A line that nobody speaks on is also
    /// cut after a while; then the caller finds the balancer still there, and comes back.</summary>
    void WaitForEndOfOthers()
    {
        using var line = new TcpClient();
        lock (_gate)
        {
            if (_isDisposed)
                return;
            _line = line;
        }
        try
        {
            line.Connect(IPAddress.Loopback, _port);
            line.GetStream().ReadByte();
        }
        catch (Exception error)
            when (error is IOException or SocketException or ObjectDisposedException or InvalidOperationException)
        {
            // It has ended, or this program ends.
        }
    }

    void Keep(LocalServers own)
    {
        lock (_gate)
        {
            if (!_isDisposed)
            {
                _own = own;
                return;
            }
        }
        own.Dispose();
    }
}
