using System.Net;
using System.Net.Sockets;
using Engine.Hosting;

namespace Pexa.Servers;

/// <summary>Servers that several programs of one user share through one port. While another program runs them, this
/// program uses those. As soon as that program has ended, this program runs them itself.</summary>
public sealed class SharedServers : IDisposable
{
    static readonly TimeSpan RetryDelay = TimeSpan.FromSeconds(1);
    static readonly TimeSpan LongestStart = TimeSpan.FromSeconds(5);

    readonly Func<int, LocalServers> _start;
    readonly Lock _gate = new();
    readonly Thread? _successor;
    LocalServers? _own;
    Socket? _connectionToOthers;
    volatile bool _isDisposed;

    /// <param name="port">The balancer's port. Port 0 picks any free port, so nobody else runs servers there. If another
    /// user of this machine runs servers on the port, this user's programs share a free one instead.</param>
    /// <param name="start">Starts servers on the port that it is given. It may be called on any thread.</param>
    /// <exception cref="PortTakenException">Something that is no balancer holds the port.</exception>
    public SharedServers(int port, Func<int, LocalServers> start)
    {
        _start = start;
        Port = ChoosePort(port);
        _own = StartUnlessOthersRun();
        if (_own != null)
        {
            Port = _own.Balancer.Port;
            if (port != 0)
                SameUser.SetSubstitute(port, Port == port ? null : Port);
            return;
        }
        _successor = new Thread(WaitForTurn) { IsBackground = true, Name = "Waits to run the servers" };
        _successor.Start();
    }

    /// <summary>The port of the balancer, whoever runs it.</summary>
    public int Port { get; }

    /// <summary>The servers that this program runs; null while another program runs them.</summary>
    public LocalServers? Own
    {
        get
        {
            lock (_gate)
                return _own;
        }
    }

    /// <summary>Asks whoever holds the port now, which may take some seconds.</summary>
    public bool AreOfSameUser => Own != null || IsOwn(Port);

    public void Dispose()
    {
        LocalServers? own;
        lock (_gate)
        {
            _isDisposed = true;
            _connectionToOthers?.Dispose();
            own = _own;
            _own = null;
        }
        own?.Dispose();

        // The other program may have ended a moment ago. Then the thread is starting servers right now, and writes to the
        // data folder until it has ended them again.
        _successor?.Join(LongestStart);
    }

    static int? FindSubstitute(int port) =>
        SameUser.SubstituteFor(port) is { } substitute && IsOwn(substitute) ? substitute : null;

    static int ChoosePort(int wanted)
    {
        if (wanted == 0)
            return 0;

        // The user's other programs stay where they are, also when the wanted port has become free.
        if (FindSubstitute(wanted) is { } substitute)
            return substitute;
        return BalancerServer.HolderOf(wanted) == PortHolder.BalancerOfOthers ? 0 : wanted;
    }

    static bool IsOwn(int port)
    {
        try
        {
            return BalancerServer.HolderOf(port) == PortHolder.OwnBalancer;
        }
        catch (PortTakenException)
        {
            return false;
        }
    }

    LocalServers? StartUnlessOthersRun()
    {
        if (OthersRun())
            return null;
        try
        {
            return _start(Port);
        }
        catch (IOException)
        {
            // Another program may have found the port free at the same moment, and was faster.
            if (OthersRun())
                return null;
            throw;
        }
    }

    bool OthersRun() => Port != 0 && BalancerServer.HolderOf(Port) == PortHolder.OwnBalancer;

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
                SetOwn(own);
                return;
            }
            catch (Exception error)
            {
                // A program that is ending may have lost its data folder already, and has no more need of servers.
                if (_isDisposed)
                    return;
                if (!hasFailed)
                    Log.Error(
                        $"The program that ran the servers has ended, and this one can't run them: {error.Message}"
                    );
                hasFailed = true;
                Thread.Sleep(RetryDelay);
            }
        }
    }

    /// <summary>Keeps a connection to the other program's balancer, which breaks when that program ends. A silent
    /// connection is also cut after a while; then the caller finds that the balancer still runs, and calls this
    /// again.</summary>
    void WaitForEndOfOthers()
    {
        using var connection = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        lock (_gate)
        {
            if (_isDisposed)
                return;
            _connectionToOthers = connection;
        }
        try
        {
            connection.Connect(IPAddress.Loopback, Port);
            connection.Receive(new byte[1]);
        }
        catch (Exception error)
            when (error is IOException or SocketException or ObjectDisposedException or InvalidOperationException)
        {
            // The other program has ended, or this program ends.
        }
    }

    void SetOwn(LocalServers own)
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
