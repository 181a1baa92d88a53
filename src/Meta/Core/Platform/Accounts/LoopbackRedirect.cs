using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>An address on this machine to which a browser returns once. Its path is random, so that no other program or
/// web page can use it.</summary>
public sealed class LoopbackRedirect : IDisposable
{
    static readonly byte[] Farewell = Encoding.UTF8.GetBytes(
        "<!doctype html><title>Pexa</title><p>You can go back to the game."
    );

    readonly HttpListener _listener = new();
    readonly string _path = $"/{RandomNumberGenerator.GetHexString(32)}/";
    bool _isDisposed;

    /// <param name="onReturn">Is called on the main thread with the query of the address, including its question
    /// mark.</param>
    public LoopbackRedirect(Action<string> onReturn)
    {
        Address = $"http://127.0.0.1:{FreePort()}{_path}";
        _listener.Prefixes.Add(Address);
        _listener.Start();
        _ = Wait(GameHost.Current!.MainThread, onReturn);
    }

    public string Address { get; }

    public void Dispose()
    {
        _isDisposed = true;
        _listener.Close();
    }

    static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    async Task Wait(MainThread main, Action<string> onReturn)
    {
        string? query = null;
        try
        {
            // The listener refuses requests that don't have the random path.
            var context = await _listener.GetContextAsync().ConfigureAwait(false);
            query = context.Request.Url!.Query;
            context.Response.ContentType = "text/html; charset=utf-8";
            context.Response.KeepAlive = false;
            context.Response.Close(Farewell, willBlock: true);
        }
        catch (Exception error) when (error is HttpListenerException or InvalidOperationException or IOException)
        {
            // The browser may close the connection before it has received the page. The query has arrived nevertheless.
        }
        if (query == null)
            return;
        main.Post(() =>
        {
            if (_isDisposed)
                return;
            Dispose();
            onReturn(query);
        });
    }
}
