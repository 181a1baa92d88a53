using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>An address on this machine to which a browser comes back, once. Its path is random, so that no other program or page can
/// speak in the browser's place.</summary>
public sealed class LoopbackRedirect : IDisposable
{
    static readonly byte[] Farewell = Encoding.UTF8.GetBytes(
        "<!doctype html><title>Pexa</title><p>You can go back to the game."
    );

    readonly HttpListener _listener = new();
    readonly string _path = $"/{RandomNumberGenerator.GetHexString(32)}/";
    bool _isDisposed;

    /// <param name="onReturn">Gets the query of the address, with its question mark, on the main thread.</param>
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
            // The listener itself turns away whoever doesn't know the path.
            var context = await _listener.GetContextAsync().ConfigureAwait(false);
            query = context.Request.Url!.Query;
            context.Response.ContentType = "text/html; charset=utf-8";
            context.Response.KeepAlive = false;
            context.Response.Close(Farewell, willBlock: true);
        }
        catch (Exception error) when (error is HttpListenerException or InvalidOperationException or IOException)
        {
            // A browser that hangs up before the farewell has brought the answer all the same.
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
