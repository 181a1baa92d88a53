using System.Net;
using Engine.Hosting;
using Pexa.Servers;
using pexaDTO;
using Account = quibDTO.Account;
using AuthType = Kestro.Networking.Proto.AuthType;

namespace Kestro.Tests;

public sealed class SharedServersTests : IDisposable
{
    readonly Sandbox _box = new();

    public void Dispose() => _box.Dispose();

    [Fact]
    public void When_the_first_program_ends_one_of_the_others_runs_the_servers_with_the_same_players()
    {
        var port = BalancerServer.FreePort();
        using var first = Share(port);
        SharedServers[] others = [Share(port), Share(port)];
        Assert.All(others, other => Assert.Null(other.Own));
        long id;
        using (var player = new BareClient(first.Own!.Meta))
            id = player.Create().Id;

        first.Dispose();
        _box.Until(() => others.Any(other => other.Own != null));

        using (var back = new BareClient(others.Single(other => other.Own != null).Own!.Meta))
            Assert.Equal(id, back.GetPlayer().PlayerId);
        Assert.Equal(PortHolder.OwnBalancer, BalancerServer.HolderOf(port));
        foreach (var other in others)
            other.Dispose();
    }

    [Fact]
    public void Where_a_stranger_holds_the_port_two_programs_that_start_at_once_share_another()
    {
        using var stranger = new OtherBalancer();
        var programs = new SharedServers[2];

        Parallel.For(0, programs.Length, i => programs[i] = Share(stranger.Port));

        Assert.Single(programs, program => program.Own != null);
        Assert.Single(programs.Select(program => program.Port).Distinct());
        foreach (var program in programs)
            program.Dispose();
    }

    [Fact]
    public void Who_finds_the_port_free_when_another_user_takes_it_uses_another()
    {
        OtherBalancer? faster = null;
        var port = BalancerServer.FreePort();
        using var program = new SharedServers(
            port,
            free =>
            {
                if (free == port)
                    faster = new OtherBalancer(port);
                return new LocalServers(_box.Folder, balancerPort: free);
            }
        );
        Assert.Equal(program.Own!.Balancer.Port, program.Port);
        faster!.Dispose();
    }

    [Fact]
    public void Players_of_an_older_game_that_is_still_open_are_left_to_it()
    {
        using var older = new OtherBalancer { Owner = HttpStatusCode.NotFound };
        using (Open("servers"))
        {
            Assert.Throws<OlderGameException>(() => PlayersFolder.Of(older.Port));

            // A game of this version holds them, beside the older one of another user.
            using var own = Share(older.Port);
            Assert.Equal(_box.Folder, PlayersFolder.Of(older.Port));
        }
        Assert.Equal(_box.Folder, PlayersFolder.Of(older.Port));
    }

    [Fact]
    public async Task A_game_of_this_version_that_has_not_noted_its_port_yet_is_no_older_one()
    {
        using var older = new OtherBalancer { Owner = HttpStatusCode.NotFound };
        Task<string>? second = null;
        using var first = new SharedServers(
            older.Port,
            free =>
            {
                var servers = LocalServers.In(_box.Folder, free, new());
                second = Task.Run(() => PlayersFolder.Of(older.Port));
                Thread.Sleep(TimeSpan.FromSeconds(2));
                return servers;
            }
        );
        Assert.Equal(_box.Folder, await second!);
    }

    [Fact]
    public void Players_of_another_data_folder_come_along_once_and_of_two_the_newer_one()
    {
        string[] logins = ["here newer", "there newer", "here unplayed", "there alone"];
        using (var here = Open("here"))
        using (var there = Open("there"))
        {
            Add(here, logins[0], "here", day: 5);
            Add(there, logins[0], "there", day: 4);
            Add(here, logins[1], "here", day: 4);
            Add(there, logins[1], "there", day: 5);
            Add(here, logins[2], "here", day: 9, games: 0);
            Add(there, logins[2], "there", day: 4);
            Add(there, logins[3], "there", day: 1);
            there.TryAddReceipt("paid");
            there.Commit();
        }

        PlayerMove.TryRun(_box.PathOf("there"), _box.PathOf("here"));

        using var store = Open("here");
        Assert.Equal(["here", "there", "there", "there"], logins.Select(login => Find(store, login)?.DisplayName));
        Assert.False(store.TryAddReceipt("paid"));

        // A player who has been erased here must not come back with the next move.
        store.Delete(Find(store, logins[3])!.PlayerId);
        store.Commit();
        PlayerMove.TryRun(_box.PathOf("there"), _box.PathOf("here"));
        Assert.Null(Find(store, logins[3]));
    }

    [Fact]
    public void Saves_beside_the_place_where_the_game_was_started_move_to_the_users_own_folder_once()
    {
        DataFolder.Path = DataFolder.OfUser = _box.PathOf("home");
        Directory.CreateDirectory(_box.PathOf("pexa/gamedata"));
        File.WriteAllText(_box.PathOf("pexa/keyChainStore.dat"), "old login");
        File.SetAttributes(_box.PathOf("pexa/keyChainStore.dat"), FileAttributes.ReadOnly);
        File.WriteAllText(_box.PathOf("pexa/gamedata/settings"), "old settings");
        File.CreateSymbolicLink(_box.PathOf("pexa/gamedata/log"), "nowhere");
        File.CreateSymbolicLink(_box.PathOf("pexa/gamedata/itself"), ".");
        File.WriteAllText(_box.PathOf("pexa/play"), "the game itself");
        using (var store = Open("pexa/servers"))
        {
            Add(store, "pip", "Pip", day: 5);
            Assert.Throws<OlderGameException>(() => FormerSaves.MoveFrom(_box.Folder));
        }

        // This version has used the folder, so the player named it.
        File.WriteAllText(_box.PathOf("pexa/keyChainStore.dat.good"), "old login");
        FormerSaves.MoveFrom(_box.Folder);
        Assert.False(File.Exists(_box.PathOf("home/keyChainStore.dat")));
        File.Delete(_box.PathOf("pexa/keyChainStore.dat.good"));

        // While the players can't be copied, their login stays as well.
        Directory.CreateDirectory(_box.PathOf("home/servers/meta.db"));
        Assert.ThrowsAny<IOException>(() => FormerSaves.MoveFrom(_box.Folder));
        Assert.False(File.Exists(_box.PathOf("home/keyChainStore.dat")));
        Directory.Delete(_box.PathOf("home/servers/meta.db"));

        FormerSaves.MoveFrom(_box.Folder);

        Assert.Equal("old login", File.ReadAllText(_box.PathOf("home/keyChainStore.dat")));
        Assert.Equal("old settings", File.ReadAllText(_box.PathOf("home/gamedata/settings")));
        Assert.Equal("the game itself", File.ReadAllText(_box.PathOf("pexa/play")));
        using (var store = Open("home/servers"))
            Assert.Equal("Pip", Find(store, "pip")?.DisplayName);

        File.WriteAllText(_box.PathOf("pexa/keyChainStore.dat"), "older login");
        FormerSaves.MoveFrom(_box.Folder);
        Assert.Equal("old login", File.ReadAllText(_box.PathOf("home/keyChainStore.dat")));
    }

    [Fact]
    public void Saves_in_a_folder_that_their_owner_has_protected_are_copied()
    {
        Assert.SkipWhen(
            OperatingSystem.IsWindows() || Environment.IsPrivilegedProcess,
            "Here a program may write into all of the user's folders."
        );
        DataFolder.Path = DataFolder.OfUser = _box.PathOf("home");
        Directory.CreateDirectory(_box.PathOf("pexa"));
        File.WriteAllText(_box.PathOf("pexa/keyChainStore.dat"), "old login");
        Directory.CreateDirectory(_box.PathOf("pexa/gamedata"));
        File.WriteAllText(_box.PathOf("pexa/gamedata/settings"), "old settings");
        using (Open("pexa/servers")) { }
        File.WriteAllText(_box.PathOf("pexa/servers/meta.db.good"), "");
        Allow("pexa/servers/meta.db.good", UnixFileMode.None);
        Allow("pexa", UnixFileMode.UserRead | UnixFileMode.UserExecute);
        try
        {
            FormerSaves.MoveFrom(_box.Folder);
        }
        finally
        {
            Allow("pexa", UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        }

        Assert.Equal("old login", File.ReadAllText(_box.PathOf("home/keyChainStore.dat")));
        Assert.Equal("old settings", File.ReadAllText(_box.PathOf("home/gamedata/settings")));

        void Allow(string path, UnixFileMode mode)
        {
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(_box.PathOf(path), mode);
        }
    }

    SharedServers Share(int port) => new(port, free => new LocalServers(_box.Folder, balancerPort: free));

    PlayerStore Open(string folder) => new(Path.Combine(_box.PathOf(folder), LocalServers.PlayersFileName));

    static Account Device(string login) => new() { AuthType = AuthType.Device, Login = login };

    static Player? Find(PlayerStore store, string login) =>
        store.FindPlayer(Device(login)) is { } id ? store.Load(id)!.Player : null;

    static void Add(PlayerStore store, string login, string name, int day, int games = 1)
    {
        var player = new Player
        {
            PlayerId = store.NewPlayerId(),
            DisplayName = name,
            BattleData = new() { NumberOfGames = games },
        };
        store.Save(new StoredPlayer(player, new PlayerNotes { QuestDay = day }));
        store.Link(Device(login), player.PlayerId);
        store.Commit();
    }

    /// <summary>Balancer that doesn't belong to this user, or can't say so.</summary>
    sealed class OtherBalancer : IDisposable
    {
        readonly HttpListener _listener = new();

        public OtherBalancer(int? port = null)
        {
            Port = port ?? BalancerServer.FreePort();
            _listener.Prefixes.Add($"{BalancerServer.AddressOf(Port)}/");
            _listener.Start();
            _ = Answer();
        }

        public int Port { get; }

        /// <summary>The answer to the question whose it is.</summary>
        public HttpStatusCode Owner { get; init; } = HttpStatusCode.OK;

        public void Dispose() => _listener.Close();

        async Task Answer()
        {
            try
            {
                while (true)
                {
                    var context = await _listener.GetContextAsync();
                    if (context.Request.Url!.AbsolutePath == "/owner")
                        context.Response.StatusCode = (int)Owner;
                    context.Response.Close("""{ "load": 0 }"""u8.ToArray(), willBlock: true);
                }
            }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException)
            {
                // The test is over.
            }
        }
    }
}
