using Engine.Content;
using Engine.Hosting;
using Pexa.Common.GameFlow;
using Pexa.Common.Match;
using Pexa.Common.WinConditions.Systems;
using Pexa.Local;

namespace Pexa.Bench;

static class MatchRows
{
    /// <summary>A match without a window should run at least this many times as fast as it is played.</summary>
    const int Speed = 30;

    /// <summary>Ticks.</summary>
    const int Sample = 50,
        WarmUp = 2000;

    /// <summary>Maps of each kind, with the seconds of play after which the measurement begins. The first kill, shot or
    /// drop of a match makes tables grow, and most of that is then over; in a race nobody has arrived yet.</summary>
    static readonly (string Kind, string Map, int Seconds)[] Kinds =
    [
        ("race", "candy-volcano", 20),
        ("deathmatch", "toybox", 60),
        ("blitz", "coin-garden", 60),
    ];

    /// <summary>Measures a tick of each kind of match, with a player and 11 bots in full play.</summary>
    [Row]
    static void Matches(Measure measure)
    {
        Log.Quiet = true;
        var content = new MatchContent(ContentFolder.Find());

        // All kinds are played once without measuring: the runtime takes many thousand ticks until it has optimized all
        // that a match runs.
        foreach (var (_, map, _) in Kinds)
            Play(content, map, WarmUp, _ => { });

        var limit = TimeSpan.FromSeconds(1 / 60.0 / Speed);
        foreach (var (kind, map, seconds) in Kinds)
            Play(
                content,
                map,
                seconds * 60,
                host =>
                    measure.Within($"12 characters in a {kind}, one tick", () => host.RunFrames(1), limit, runs: Sample)
            );
    }

    static void Play(MatchContent content, string map, int ticks, Action<GameHost> inFullPlay)
    {
        using var host = new GameHost();
        using var match = new LocalMatch(content, map, 1);
        host.Add(match.World);
        while (match.State != GameFlowState.Play)
            host.RunFrames(1);

        // Nobody wins, so all twelve stay.
        match.World.System<CheckWinConditionsSystem>().Enabled = false;
        host.RunFrames(ticks);
        inFullPlay(host);
    }
}
