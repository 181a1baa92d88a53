using Engine.Content;
using Engine.Hosting;
using Pexa.Common.GameFlow;
using Pexa.Common.Match;
using Pexa.Local;

namespace Pexa.Bench;

static class MatchRows
{
    /// <summary>A match without a window should run so many times as fast as it is played.</summary>
    const int Speed = 30;

    const int WarmUpTicks = 3000;

    /// <summary>A tick of each kind of match, with a player and 11 bots in full play.</summary>
    [Row]
    static void Matches(Measure measure)
    {
        Log.Quiet = true;
        var content = new MatchContent(ContentFolder.Find());
        foreach (
            var (kind, map) in ((string, string)[])
                [("race", "first-steps"), ("deathmatch", "toybox"), ("blitz", "coin-garden")]
        )
        {
            // Once unmeasured: the runtime takes many thousand ticks until it has optimized all that a match runs.
            Play(content, map, host => host.RunFrames(WarmUpTicks));
            Play(
                content,
                map,
                host =>
                    measure.Within(
                        $"12 characters in a {kind}, one tick",
                        () => host.RunFrames(1),
                        TimeSpan.FromSeconds(1 / 60.0 / Speed)
                    )
            );
        }
    }

    static void Play(MatchContent content, string map, Action<GameHost> inFullPlay)
    {
        using var host = new GameHost();
        using var match = new LocalMatch(content, map, 1);
        host.Add(match.World);
        while (match.State != GameFlowState.Play)
            host.RunFrames(1);
        match.World.Singleton<GameFlowData>().RoundCtx.TeamsToPass = 12;
        host.RunFrames(120);
        inFullPlay(host);
    }
}
