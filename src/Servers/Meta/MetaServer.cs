using System.Net;
using System.Net.Sockets;
using Engine.Hosting;

namespace Pexa.Servers;

/// <summary>A meta server for the players of this machine. It speaks the real protocol, on the loopback address only, and keeps its players in
/// a database file.</summary>
public sealed class MetaServer : IDisposable
{
    readonly TcpListener listener;
    readonly List<MetaSession> sessions = [];
    int lastSession;
    volatile bool disposed;

    /// <summary>Port 0 takes any that is free.</summary>
    public MetaServer(string database, int port)
    {
        Players = new PlayerStore(database);
        listener = new TcpListener(IPAddress.Loopback, port);
        try
        {
            listener.Start();
        }
        catch
        {
            Players.Dispose();
            throw;
        }
        new Thread(Accept) { IsBackground = true, Name = "Meta server" }.Start();
    }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    /// <summary>Held while a session changes players or looks at other sessions.</summary>
    internal Lock Gate { get; } = new();
    internal PlayerStore Players { get; }

    void Accept()
    {
        try
        {
            while (true)
            {
                var client = listener.AcceptTcpClient();
                lock (Gate)
                {
                    if (disposed)
                    {
                        client.Close();
                        return;
                    }
                    var session = new MetaSession(this, client, ++lastSession);
                    sessions.Add(session);
                    session.Start();
                }
            }
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException or InvalidOperationException)
        {
            if (!disposed)
                Log.Error($"The meta server takes no more clients: {error.Message}");
        }
    }

    /// <summary>Someone who logs in twice only stays in once.</summary>
    internal void KickOthers(MetaSession newest)
    {
        foreach (var session in sessions.ToArray())
            if (session != newest && session.Login == newest.Login)
                session.Kick();
    }

    internal void Forget(MetaSession session)
    {
        lock (Gate)
            sessions.Remove(session);
    }

    public void Dispose()
    {
        lock (Gate)
        {
            disposed = true;
            listener.Stop();
            foreach (var session in sessions)
                session.Close();
            Players.Dispose();
        }
    }
}
