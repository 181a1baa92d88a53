/*
 * Plays a hosted match with twelve clients and a solo match side by side, timing each step, and
 * derives from the samples what a server tick and a replay on the client cost. The limits of both
 * are multiples of other measured frames, so they scale with the speed of the machine. Lastly, one
 * frame of the server and all clients together is measured against real time.
 */
using System.Diagnostics;
using Engine.Content;
using Engine.Hosting;
using Engine.Netcode;
using Pexa.Common.GameFlow;
using Pexa.Common.Match;
using Pexa.Hosted;
using Pexa.Local;
using Pexa.Servers.Match;

namespace Pexa.Bench;

static class NetworkRows
{
    const string Map = "toybox";
    const float Step = 1f / 60;

    /// <summary>Measures server and client of a match of 12 players, and beside them a solo match with 11 bots for
    /// comparison.</summary>
    [Row]
    static void Network(Measure measure)
    {
        Log.Quiet = true;
        var content = new MatchContent(ContentFolder.Find());
        using var solo = new LocalMatch(content, Map, 1);
        using var hosted = new HostedMatch(content, new MatchPlan { Level = Map, Guests = 12 });
        for (var i = 0; i < 12; i++)
            hosted.AddClient(LineQuality.Good);
        var client = (NetworkClient)hosted.Clients[0].World.Singleton<NetworkEnd>();

        // Times of the solo match, of the server, and of the first client's frames with and
        // without a newly applied snapshot.
        List<TimeSpan> alone = [],
            serving = [],
            replaying = [],
            plain = [];
        // Only ticks in which the server is in play count towards the 900, yet times are recorded
        // before that too. The medians below therefore take only the last samples of each list.
        for (var played = 0; played < 900; played += hosted.Server.State == GameFlowState.Play ? 1 : 0)
        {
            // Read before the client steps: if the tick differs afterwards, a snapshot was applied
            // in this frame and its time belongs to the replaying ones.
            var applied = client.AppliedTick;
            alone.Add(Time(() => HostedMatch.StepClient(solo, Step)));
            serving.Add(Time(() => hosted.StepServer(Step)));
            var frame = Time(() => HostedMatch.StepClient(hosted.Clients[0], Step));
            (client.AppliedTick == applied ? plain : replaying).Add(frame);
            // The other clients must keep up for the match to be real, but their time is not
            // recorded.
            foreach (var other in hosted.Clients.Skip(1))
                HostedMatch.StepClient(other, Step);
        }

        // The server sends in every second tick.
        var soloFrame = Median(alone.TakeLast(600));
        var plainFrame = Median(plain.TakeLast(300));
        // A replaying frame also contains the work of a plain one, so that is taken off to leave
        // the cost of the snapshot.
        var replay = Median(replaying.TakeLast(300)) - plainFrame;
        // Averaging pairs puts one sending and one silent tick into each value: 2 ms and 4 ms
        // count as 3 ms. A plain median could land on either kind.
        measure.Took(
            "A server's tick with 12 clients",
            Median(serving.TakeLast(600).Chunk(2).Select(pair => (pair[0] + pair[1]) / 2)),
            soloFrame * 3
        );
        // Scales the cost to 8 replayed ticks whatever the mean was: 3 ms at a mean of 6 ticks is
        // reported as 4 ms.
        measure.Took(
            "A snapshot read, applied and 8 ticks replayed",
            replay * 8 / client.Statistics.MeanReplayedTicks,
            plainFrame * 6 // a replayed tick may take three quarters of a client's frame with one new tick
        );
        measure.Within("A frame of a server and 12 clients", Frame, TimeSpan.FromSeconds(Step));

        void Frame()
        {
            hosted.StepServer(Step);
            for (var i = 0; i < hosted.Clients.Count; i++)
                HostedMatch.StepClient(hosted.Clients[i], Step);
        }
    }

    static TimeSpan Time(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start);
    }

    /// <summary>
    /// Takes the upper of the two middle values when the count is even, such as the third of four.
    /// It needs at least one time, since index 0 of an empty array throws.
    /// </summary>
    static TimeSpan Median(IEnumerable<TimeSpan> times) =>
        times.Order().ToArray() is var all ? all[all.Length / 2] : default;
}
