using System.Net;
using System.Net.Sockets;
using Engine.Hosting;
using Newtonsoft.Json;

namespace Pexa.Servers;

/// <summary>Tells the client of the one server there is. The client's configuration is always the newest.</summary>
public sealed class BalancerServer : IDisposable
{
    readonly HttpListener listener = new();
    readonly int metaPort;

    public BalancerServer(int metaPort, int port)
    {
        this.metaPort = metaPort;
        Url = $"http://127.0.0.1:{(port != 0 ? port : FreePort())}/balance";
        listener.Prefixes.Add($"{Url}/");
        listener.Start();
        _ = Serve();
    }

    public string Url { get; }

    async Task Serve()
    {
        while (listener.IsListening)
        {
            try
            {
                Answer(await listener.GetContextAsync().ConfigureAwait(false));
            }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException or IOException)
            {
                if (listener.IsListening)
                    Log.Warning($"The balancer lost a client: {error.Message}");
            }
        }
    }

    void Answer(HttpListenerContext context)
    {
        var answer = JsonConvert.SerializeObject(
            new
            {
                load = new Dictionary<string, float> { [$"127.0.0.1:{metaPort}"] = 0 },
                version = new
                {
                    currentVersion = context.Request.QueryString["fv"] ?? "1.0.0.1-pexa",
                    url = "",
                    patches = Array.Empty<object>(),
                },
                maintenance = new { remainingTime = 0 },
                worldName = "local",
            }
        );
        context.Response.ContentType = "application/json";
        context.Response.Close(System.Text.Encoding.UTF8.GetBytes(answer), willBlock: false);
    }

    public static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    public void Dispose() => listener.Close();
}
