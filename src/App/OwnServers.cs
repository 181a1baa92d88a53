using System.Globalization;
using System.Reactive.Linq;
using Engine.Content;
using Engine.Hosting;
using Engine.UI.Journeys;
using Pexa.Matchmaking;
using Pexa.Servers;

namespace Pexa.App;

/// <summary>The stand-in servers in the process of the game, unless another program of the same user already runs
/// them.</summary>
sealed class OwnServers : IDisposable
{
    readonly int _port;
    readonly string _playersFolder;
    readonly Action<RestoredPlayers> _tellRestored;
    readonly Action _tellDiskFull;
    MetaOptions _options;
    SharedServers _servers;

    /// <param name="tellRestored">Is called, on any thread, when players were damaged and were restored from their
    /// copy.</param>
    /// <param name="tellDiskFull">Is called, on any thread, when the servers can't save what the player has been
    /// shown.</param>
    public OwnServers(Options given, ContentFolder content, Action<RestoredPlayers> tellRestored, Action tellDiskFull)
    {
        _tellRestored = tellRestored;
        _tellDiskFull = tellDiskFull;
        _options = OptionsOf(given, content);

        // A run that nobody watches has servers of its own, so that several runs can go on side by side.
        _port = given.Port ?? (given.IsUnattended ? 0 : LocalServers.BalancerPort);
        _playersFolder = PlayersFolder.Of(_port);
        _servers = Open();
        _port = _servers.Port;
    }

    public string Address => BalancerServer.AddressOf(_port);

    /// <summary>The meta server; null while it is stopped, or if another program runs it.</summary>
    public MetaServer? Meta => _servers.Own?.Meta;

    /// <summary>True if every search for a match fails.</summary>
    public bool IsFull => _options.MaxMatches == 0;

    public static MetaOptions OptionsOf(Options given, ContentFolder content) =>
        new()
        {
            IsTester = given.Tester,
            Content = content,
            ReadScript = name =>
                content.Exists($"config/scripts/{name}") ? content.ReadText($"config/scripts/{name}") : null,
        };

    /// <summary>Whether the servers belong to this user. Another user's may have taken the port since the program that
    /// ran them has ended. The answer comes on the main thread.</summary>
    public IObservable<bool> AreOfSameUser()
    {
        var servers = _servers;
        return servers.Own != null
            ? Observable.Return(true)
            : Observable.Create<bool>(async observer =>
                observer.OnNext(await MainThreadTasks.OnWorker(() => servers.AreOfSameUser))
            );
    }

    /// <summary>Runs a "server" line of a journey.</summary>
    public void Obey(JourneyLine line)
    {
        switch (line[0])
        {
            case "stop":
                Dispose();
                break;
            case "start":
                Dispose();
                _servers = Open();
                break;
            case "full":
                _options = _options with { MaxMatches = 0 };
                goto case "start";
            case "lag":
                Running(line).Meta.Lag = TimeSpan.FromSeconds(line.Number(1));
                break;
            case "crash-matches":
                Running(line).Meta.CrashMatches();
                break;
            case "drop":
                ForEachPlayer(line, (meta, id) => meta.Drop(id));
                break;
            case "skip":
                _options.Clock.Advance(TimeSpan.FromHours(double.Parse(line[1], CultureInfo.InvariantCulture)));
                break;
            case "kick":
                ForEachPlayer(line, (meta, id) => meta.Kick(id));
                break;
            case "ban":
                ForEachPlayer(line, (meta, id) => meta.Ban(id, line[1]));
                break;
            case "version":
                Running(line).Balancer.Archive = new OfferedArchive(line[1], []);
                break;
            case "offers":
                var folder = Directory.CreateDirectory(Running(line).Downloads.Folder).FullName;
                File.WriteAllBytes(Path.Combine(folder, "filler.bytes"), new byte[(int)(line.Number(1) * (1 << 20))]);
                break;
            case "accounts":
                Running(line).Accounts.IsDown = line[1] == "down";
                break;
            case "relay":
                Running(line).Relay.IsDown = line[1] == "down";
                break;
            case "downloads":
                Running(line).Downloads.IsDown = line[1] == "down";
                break;
            case "logs":
                Running(line).Logs.IsDown = line[1] == "down";
                break;
            default:
                throw line.Error(
                    "The server knows stop, start, full, crash-matches, drop, lag SECONDS, skip HOURS, kick, ban REASON, version VERSION, offers MEGABYTES, accounts down|up, downloads down|up, logs down|up and relay down|up."
                );
        }
    }

    /// <summary>Returns whether an archive of logs has arrived whose name begins with the given text.</summary>
    public bool HasArchive(JourneyLine line) =>
        Running(line).Logs.Archives.Any(file => Path.GetFileName(file).StartsWith(line[0], StringComparison.Ordinal));

    /// <summary>Lets a second player act in a team with the player of the journey.</summary>
    public void ObeyAsMate(JourneyLine line)
    {
        var meta = Running(line).Meta;
        var mate = new ScriptedMate(meta);
        Action deed = line[0] switch
        {
            "hosts" => () => mate.Host(line[1]),
            "joins" => () => mate.JoinTeamOf(meta.Online.Single()),
            "ready" => () => mate.SetReady(true),
            "kicks" => () => mate.Kick(meta.Online.Single()),
            "leaves" => mate.Leave,
            _ => throw line.Error("The mate knows hosts CODE, joins, ready, kicks and leaves."),
        };
        deed();
    }

    public void Dispose() => _servers.Dispose();

    SharedServers Open() => new(_port, StartServers);

    LocalServers StartServers(int port)
    {
        var servers = LocalServers.In(_playersFolder, port, _options);
        if (servers.Meta.Restored is { } restored)
            _tellRestored(restored);
        servers.Meta.DiskFull += _tellDiskFull;
        return servers;
    }

    LocalServers Running(JourneyLine line) => _servers.Own ?? throw line.Error("No server runs in this process.");

    void ForEachPlayer(JourneyLine line, Action<MetaServer, long> action)
    {
        var meta = Running(line).Meta;
        foreach (var id in meta.Online)
            action(meta, id);
    }
}
