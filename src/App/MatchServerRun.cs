/*
 * Turns the options into a MatchPlan, runs a MatchServer with it over UDP, and turns the outcome
 * into an exit code. The time limit of --for and the end signals both cancel the same token, which
 * is handed to the server's Run.
 */
using Engine.Content;
using Engine.Hosting;
using Engine.Netcode;
using Newtonsoft.Json;
using Pexa.Common.Match;
using Pexa.Servers.Match;

namespace Pexa.App;

/// <summary>Runs a server for one match, until all players have left.</summary>
static class MatchServerRun
{
    /// <summary>
    /// MatchServer must be set in the options. Without a level, the plan gets an empty name.
    /// </summary>
    public static int Play(Options options)
    {
        Log.Quiet = options.Headless;
        var plan = new MatchPlan
        {
            Level = options.Level ?? "",
            Seed = options.Seed,
            Guests = options.Players,
            Address = options.MatchServer!,
            AllowsCheats = options.Tester,
        };
        using var server = new MatchServer(
            new MatchContent(ContentFolder.Find(options.Content)),
            plan,
            new UdpNetwork()
        );
        using var stop = new CancellationTokenSource();
        if (options.For is { } seconds)
            stop.CancelAfter(TimeSpan.FromSeconds(seconds));
        // Being declared last, this is disposed first, so the signals are given up before the
        // source that they cancel.
        using var signals = EndSignals.Listen(stop.Cancel);

        Console.WriteLine(
            $"The match server listens on {plan.Address.Address}:{server.Port} and waits for {plan.Guests} to come."
        );
        server.Run(stop.Token);
        if (options.Headless)
            Console.WriteLine(
                JsonConvert.SerializeObject(
                    new { result = server.Result ?? (server.IsClosed ? "everybody left" : "time is up") }
                )
            );
        // The server's own exit code comes first. Without one, a logged exception makes the run
        // fail with 1.
        return server.ExitCode ?? (Log.ExceptionCount > 0 ? 1 : 0);
    }
}
