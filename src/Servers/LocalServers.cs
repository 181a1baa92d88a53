using Engine.Hosting;
using Pexa.Platform;

namespace Pexa.Servers;

/// <summary>The balancer and the meta server, started on this machine, so that the game can play as if it were online.
/// They run in the game's process or in a process of their own.</summary>
public sealed class LocalServers : IDisposable
{
    /// <summary>The port of the balancer, which is the only address that clients know beforehand. The balancer tells
    /// them the others.</summary>
    public const int BalancerPort = 9932;

    /// <summary>A configuration archive with this name in the servers' folder is offered to clients, and the meta
    /// server uses its rule scripts.</summary>
    public const string ArchiveFileName = "archive.bytes";

    public const string PlayersFileName = "meta.db";

    /// <summary>Starts the servers. Port 0 picks any free port.</summary>
    public LocalServers(string folder, int metaPort = 0, int balancerPort = BalancerPort, MetaOptions? options = null)
    {
        options ??= new MetaOptions();
        var offered = ReadArchive(Path.Combine(folder, ArchiveFileName));
        if (offered != null)
        {
            var archive = new Decryptor(offered.Bytes, ArchiveKeys.Load());
            options = options with { ReadScript = name => archive.UnzipToStr($"scripts/{name}", silent: true) };
        }
        Meta = new MetaServer(Path.Combine(folder, PlayersFileName), metaPort, options);
        try
        {
            Accounts = new AccountPages(Meta);
            Downloads = new DownloadPages(Meta.Pages, Path.Combine(folder, "downloads"));
            Logs = new LogPages(Meta.Pages, Path.Combine(folder, "logs"));
            Relay = new RelayPages(Meta);
            Balancer = new BalancerServer(Meta.Port, balancerPort) { Archive = offered, Pages = Meta.Pages };

            // Whoever runs the servers next listens there too, so a page that is open stays valid.
            Meta.Pages.Url = Balancer.Address;

            // Whoever holds the balancer's port is the only one who runs matches of these players.
            Meta.PayInterruptedMatches();
        }
        catch
        {
            Meta.Dispose();
            throw;
        }
    }

    public MetaServer Meta { get; }
    public BalancerServer Balancer { get; }
    public AccountPages Accounts { get; }
    public DownloadPages Downloads { get; }
    public LogPages Logs { get; }
    public RelayPages Relay { get; }

    /// <summary>Starts the servers with the players that they keep in a data folder.</summary>
    public static LocalServers In(string dataFolder, int balancerPort, MetaOptions options)
    {
        using var _ = DataFolder.Use(dataFolder);
        return new(DataFolder.Require("servers"), balancerPort: balancerPort, options: options);
    }

    /// <summary>Runs the servers until the program is told to end.</summary>
    public static void Run(int balancerPort, MetaOptions options)
    {
        using var end = new ManualResetEventSlim();
        using var servers = In(PlayersFolder.Of(balancerPort), balancerPort, options);
        using var signals = EndSignals.Listen(end.Set);
        Log.Info(
            $"The meta server listens on port {servers.Meta.Port}, the balancer answers at {servers.Balancer.Url}. Ctrl+C ends them."
        );
        end.Wait();
    }

    public void Dispose()
    {
        Balancer.Dispose();
        Meta.Dispose();
    }

    static OfferedArchive? ReadArchive(string path)
    {
        if (!File.Exists(path))
            return null;
        var bytes = File.ReadAllBytes(path);
        if (new Decryptor(bytes).ReadVersion() is { } version)
            return new OfferedArchive(version.Full, bytes);
        Log.Warning($"{path} is damaged or signed by a stranger, and isn't offered.");
        return null;
    }
}
