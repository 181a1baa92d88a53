using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Engine.Hosting;
using Newtonsoft.Json;

namespace Pexa.Servers;

/// <summary>A configuration archive, and the version under which clients are told of it.</summary>
public sealed record OfferedArchive(string Version, byte[] Bytes);

/// <summary>Who listens on a port of this machine.</summary>
public enum PortHolder
{
    Nobody,

    /// <summary>A balancer that a program of the same user runs.</summary>
    OwnBalancer,

    /// <summary>A balancer that another user of this machine runs.</summary>
    BalancerOfOthers,
}

/// <summary>Something that is no balancer holds the balancer's port.</summary>
public sealed class PortTakenException(int port)
    : IOException(
        $"Another program holds port {port}, where the game's servers belong. Close that program, or start the game with --port and another number."
    )
{
    public int Port => port;
}

/// <summary>Tells clients the address of the meta server, and offers them a newer configuration if there is
/// one.</summary>
public sealed class BalancerServer : IDisposable
{
    const string ArchivePath = "/archive.bytes",
        OwnerPath = "/owner";
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(15),
        RetryDelay = TimeSpan.FromMilliseconds(100);

    readonly HttpListener _listener;
    readonly int _metaPort;

    /// <summary>Starts the balancer. Port 0 picks any free port.</summary>
    public BalancerServer(int metaPort, int port)
    {
        _metaPort = metaPort;
        (_listener, Port) = Listen(port);
        _ = Serve();
    }

    public int Port { get; }
    public string Address => AddressOf(Port);
    public string Url => $"{Address}/balance";

    /// <summary>The configuration that clients are offered. While it is null, each client is told that its own
    /// configuration is the newest.</summary>
    public OfferedArchive? Archive { get; set; }

    /// <summary>Web pages that are also served at the balancer's address, since clients know no other address
    /// beforehand.</summary>
    public OutsidePages? Pages { get; init; }
    public string World { get; set; } = "local";

    public static string AddressOf(int port) => $"http://127.0.0.1:{port}";

    /// <summary>Asks who listens on a port. On a busy machine the answer may take some seconds.</summary>
    /// <exception cref="PortTakenException">Something that is no balancer holds the port.</exception>
    public static PortHolder HolderOf(int port)
    {
        for (var watch = Stopwatch.StartNew(); HasListener(port); Thread.Sleep(RetryDelay))
        {
            var isBalancer = AskWhetherBalancer(port);
            if (isBalancer == false || watch.Elapsed > Patience)
                throw new PortTakenException(port);
            if (isBalancer == true && AskWhetherOwn(port) is { } isOwn)
                return isOwn ? PortHolder.OwnBalancer : PortHolder.BalancerOfOthers;
        }
        return PortHolder.Nobody;
    }

    static bool HasListener(int port)
    {
        try
        {
            using var probe = new TcpClient();
            probe.Connect(IPAddress.Loopback, port);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    /// <summary>Whether the listener on this port is a balancer; null when it has not answered.</summary>
    static bool? AskWhetherBalancer(int port) => Ask(port, "/balance", answer => answer.Contains("\"load\""));

    /// <summary>Whether the balancer on this port belongs to the same user; null when it has not answered.</summary>
    static bool? AskWhetherOwn(int port)
    {
        var question = Guid.NewGuid().ToString("N");
        return Ask(port, $"{OwnerPath}?{question}", answer => answer != "" && answer == SameUser.Sign(port, question));
    }

    static bool? Ask(int port, string page, Func<string, bool> isRight)
    {
        using var web = NewWeb();
        try
        {
            return isRight(web.GetStringAsync(AddressOf(port) + page).GetAwaiter().GetResult());
        }
        catch (HttpRequestException error)
        {
            // An answer that is an error, or no HTTP at all, comes from some other program.
            var isStranger = error.StatusCode != null || error.HttpRequestError == HttpRequestError.InvalidResponse;
            return isStranger ? false : null;
        }
        catch (TaskCanceledException)
        {
            return null;
        }
    }

    static HttpClient NewWeb() => new(new SocketsHttpHandler { UseProxy = false }) { Timeout = Patience };

    public static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    public void Dispose() => _listener.Close();

    /// <summary>Starts listening. When any free port will do, it tries several times, since another program may take a
    /// port right after it was found free.</summary>
    static (HttpListener, int) Listen(int requestedPort)
    {
        for (var attempt = 1; ; attempt++)
        {
            var port = requestedPort != 0 ? requestedPort : FreePort();
            var listener = new HttpListener { Prefixes = { $"{AddressOf(port)}/" } };
            try
            {
                listener.Start();
                return (listener, port);
            }
            catch (HttpListenerException error)
            {
                if (requestedPort != 0 || attempt == 5)
                    throw new IOException(
                        $"The balancer can't listen on port {port}: {error.Message}. Name another with --port.",
                        error
                    );
            }
        }
    }

    async Task Serve()
    {
        while (_listener.IsListening)
        {
            try
            {
                Answer(await _listener.GetContextAsync().ConfigureAwait(false));
            }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException or IOException)
            {
                if (_listener.IsListening)
                    Log.Warning($"The balancer lost a client: {error.Message}");
            }
        }
    }

    void Answer(HttpListenerContext context)
    {
        var response = context.Response;
        response.KeepAlive = false;
        switch (context.Request.Url?.AbsolutePath.TrimEnd('/'))
        {
            case "/balance":
                response.ContentType = "application/json";
                response.Close(Encoding.UTF8.GetBytes(Balance(context.Request.QueryString["fv"])), willBlock: false);
                break;
            case OwnerPath:
                var proof = SameUser.Sign(Port, context.Request.Url.Query.TrimStart('?')) ?? "";
                response.Close(Encoding.UTF8.GetBytes(proof), willBlock: false);
                break;
            case ArchivePath when Archive is { } archive:
                response.Close(archive.Bytes, willBlock: false);
                break;
            case not null when Pages != null:
                _ = Pages.Answer(context);
                break;
            default:
                response.StatusCode = (int)HttpStatusCode.NotFound;
                response.Close();
                break;
        }
    }

    string Balance(string? clientVersion) =>
        JsonConvert.SerializeObject(
            new
            {
                load = new Dictionary<string, float> { [$"127.0.0.1:{_metaPort}"] = 0 },
                version = new
                {
                    currentVersion = Archive?.Version ?? clientVersion,
                    url = Address + ArchivePath,
                    patches = Array.Empty<object>(),
                },
                maintenance = new { remainingTime = 0 },
                worldName = World,
            }
        );
}
