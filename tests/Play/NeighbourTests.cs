using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Pexa.Tests;

/// <summary>Two people who use the same machine, each with a login and a home of their own.</summary>
public sealed class NeighbourTests : IDisposable
{
    const int FirstUser = 54321;

    readonly Game _game = new();
    readonly string _port = $"{FreePort()}";

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Each_keeps_their_player_whoever_ends_first()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There, a home can't be chosen for a single run.");
        Become(1);
        using (var neighbour = _game.Start("--servers", "--port", _port))
        {
            try
            {
                WaitForServers();

                Become(2);
                Play($"include {Path.Combine(Game.Root, "tests", "Play", "journeys", "parts", "new-player.txt")}");
                Play("""wait "Wobble" in TopHud within 60""");
            }
            finally
            {
                neighbour.Kill();
                neighbour.WaitForExit();
            }
        }
        Play("""wait "Wobble" in TopHud within 60""");
    }

    /// <summary>Lets the following runs be those of another user. Only root can do that; for anybody else they just have
    /// another home, which is all that the game goes by.</summary>
    void Become(int number)
    {
        var home = _game.PathOf($"home{number}");
        var id = FirstUser + number;
        string[] login = ["setpriv", $"--reuid={id}", $"--regid={id}", "--clear-groups"];
        Directory.CreateDirectory(home);
        Game.IsDone(["chmod", "711", _game.PathOf(".")]);
        _game.Variables["HOME"] = home;
        _game.Variables["XDG_DATA_HOME"] = _game.Variables["PEXA_DATA"] = "";
        _game.Starter =
            Game.IsDone([.. login, "test", "-x", Game.Program]) && Game.IsDone(["chown", $"{id}:{id}", home])
                ? login
                : [];
    }

    void Play(string journey)
    {
        var script = _game.Write("journey.txt", journey);
        var (code, output) = _game.Run("--headless", "--port", _port, "--input", script);
        Assert.True(code == 0, output);
    }

    void WaitForServers()
    {
        for (var watch = Stopwatch.StartNew(); ; Thread.Sleep(100))
        {
            try
            {
                using var probe = new TcpClient();
                probe.Connect(IPAddress.Loopback, int.Parse(_port));
                return;
            }
            catch (SocketException) when (watch.Elapsed < TimeSpan.FromMinutes(1)) { }
        }
    }

    static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }
}
