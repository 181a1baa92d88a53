using System.Net;
using System.Net.Sockets;
using Newtonsoft.Json.Linq;
using static Pexa.Tests.Game;

namespace Pexa.Tests;

public class OnlineTests
{
    [Fact]
    public async Task A_server_and_two_players_meet_as_three_programs_and_the_server_ends_when_they_leave()
    {
        var port = FreePort();
        var server = Task.Run(() =>
            Play("--headless", "--match-server", $"{port}", "--players", "2", "--level", "toybox", "--for", "120")
        );

        var players = await Task.WhenAll(Join("good"), Join("bad"));

        // On a busy machine baselines age and snapshots grow; PredictionTests holds their size on a seeded line.
        Assert.All(players, figures => Assert.True((double)figures["snapshotBytes"]! > 100, figures.ToString()));
        Assert.Equal("everybody left", (string?)FiguresOf(await server)["result"]);

        Task<JObject> Join(string line) =>
            Task.Run(() =>
                FiguresOf(Play("--headless", "--connect", $"127.0.0.1:{port}", "--net", line, "--for", "30"))
            );
    }

    [Fact]
    public async Task A_tester_hosts_and_a_second_program_joins_by_the_code()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        var port = ((IPEndPoint)probe.LocalEndpoint).Port;
        probe.Stop();

        var host = Walk("relay-host.txt");
        while (!host.IsCompleted && !await IsHosted())
            await Task.Delay(200, TestContext.Current.CancellationToken);
        var runs = await Task.WhenAll(host, Walk("relay-guest.txt"));

        Assert.All(runs, run => Assert.True(run.code == 0, run.output));

        Task<(int code, string output)> Walk(string name) =>
            Task.Run(() =>
                Play(
                    "--headless",
                    "--tester",
                    "--port",
                    $"{port}",
                    "--input",
                    Path.Combine(Root, "tests", "Play", "journeys", "parts", name)
                )
            );

        async Task<bool> IsHosted()
        {
            using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false });
            try
            {
                return (await web.GetAsync($"http://127.0.0.1:{port}/relay/join?code=TOY001")).IsSuccessStatusCode;
            }
            catch (HttpRequestException)
            {
                return false;
            }
        }
    }

    static JObject FiguresOf((int code, string output) run)
    {
        Assert.True(run.code == 0, run.output);
        return JObject.Parse(run.output.Trim().Split('\n')[^1]);
    }

    static int FreePort()
    {
        using var socket = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        return ((IPEndPoint)socket.Client.LocalEndPoint!).Port;
    }
}
