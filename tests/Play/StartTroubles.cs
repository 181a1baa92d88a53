using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Pexa.Tests;

/// <summary>Starts of the real program on machines where something is wrong. Each says in the window what it
/// is.</summary>
public class StartTroubles
{
    static readonly string NewPlayer = Path.Combine(Game.Root, "tests", "Play", "journeys", "parts", "new-player.txt");

    [Fact]
    public void The_saves_of_a_fresh_account_lie_in_its_home_for_nobody_else_to_read()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There the system keeps the folders of its users apart.");
        using var game = new Game();
        var home = Directory.CreateDirectory(game.PathOf("home")).FullName;
        game.Variables["HOME"] = home;
        game.Variables["PEXA_DATA"] = "";

        Play(game, "pause 1");

        var saves = Directory.GetDirectories(home, "gamedata", SearchOption.AllDirectories).Single();
        Assert.Equal(
            UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute,
            new DirectoryInfo(saves).Parent!.UnixFileMode
        );
    }

    [Fact]
    public void A_damaged_save_gives_way_to_its_copy_and_a_login_that_is_lost_is_told()
    {
        using var game = new Game();
        Play(game, $"include {NewPlayer}");
        using (var players = File.OpenWrite(game.PathOf("data/servers/meta.db")))
            players.SetLength(players.Length / 2);

        Play(
            game,
            """
            wait "Your saved game was damaged. We went back to the copy of 20*" within 60
            click "OK"
            wait "Wobble" in TopHud within 60
            """
        );

        foreach (var file in Directory.GetFiles(game.PathOf("data"), "keyChainStore.dat*"))
            File.WriteAllText(file, "damaged");

        Play(
            game,
            """
            wait "Your old player can't be opened*" within 60
            click "OK"
            wait "Accept" within 60
            """
        );
    }

    [Fact]
    public void A_full_disk_is_told_in_the_window_with_another_try()
    {
        // Whoever may make a namespace of their own may have a small disk in it.
        string[] alone = ["unshare", "--user", "--map-root-user", "--mount", "sh", "-c"];
        const string onSmallDisk =
            """mkdir -p "$PEXA_DATA" && mount -t tmpfs -o size=1m tmpfs "$PEXA_DATA" && exec "$0" "$@" """;
        Assert.SkipUnless(
            OperatingSystem.IsLinux() && Game.IsDone([.. alone, "mount -t tmpfs tmpfs /mnt"]),
            "No small disk can be made here."
        );
        using var game = new Game { Starter = [.. alone, onSmallDisk] };

        Play(
            game,
            """
            wait "The disk is full*" within 60
            click "Try again"
            pause 0.5
            wait "The disk is full*"
            click "Exit"
            ends
            """
        );
    }

    [Fact]
    public void A_port_that_another_program_holds_is_named_in_the_window()
    {
        using var stranger = new TcpListener(IPAddress.Loopback, 0);
        stranger.Start();
        _ = Greet();
        using var game = new Game();

        Play(
            game,
            """
            wait "Another program holds port*" within 60
            click "Exit"
            ends
            """,
            "--port",
            $"{((IPEndPoint)stranger.LocalEndpoint).Port}"
        );

        async Task Greet()
        {
            while (true)
            {
                using var guest = await stranger.AcceptTcpClientAsync();
                await guest.GetStream().WriteAsync("220 Post office\r\n"u8.ToArray());
            }
        }
    }

    [Fact]
    public void Without_its_fonts_the_game_takes_the_systems_or_says_that_there_are_none()
    {
        using var game = new Game();
        var content = game.LinkContent(without: "fonts");

        var (code, output) = game.Run("--headless", "--menus", "--content", content, "--for", "3");

        Assert.True(code == 0 || output.Contains("There are no fonts"), output);
    }

    static void Play(Game game, string journey, params string[] options)
    {
        var (code, output) = game.Run(["--headless", "--input", game.Write("journey.txt", journey), .. options]);
        Assert.True(code == 0, output);
    }
}
