using System.Diagnostics;
using Engine.Hosting;
using Engine.Netcode;
using Newtonsoft.Json;

namespace Pexa.App;

/// <summary>Runs the program without a window, and prints one line with the results. It runs as fast as the machine
/// can; but on a server in another program it follows the real clock, as a window does.</summary>
static class HeadlessRun
{
    const float Tick = 1f / 60;

    /// <summary>Ticks that are not measured, because code is still being compiled and lists grow.</summary>
    const int WarmUp = 120;

    public static int Play(Options options)
    {
        using var run = new Run(options);
        if (options.HasScreen)
            return PlayJourney(run);
        var times = new List<double>(1 << 16);
        var steady = new List<long>(1 << 16);
        var last = Stopwatch.GetTimestamp();
        while (!run.IsOver)
        {
            var start = Stopwatch.GetTimestamp();
            var delta = options.Connect == null ? Tick : WindowRun.DeltaBetween(last, start);
            last = start;
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            run.Frame(delta);
            bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            if (times.Count > WarmUp)
                steady.Add(bytes);
            run.KeepPace(start, Tick);
        }
        if (options.Systems)
            Console.Write(run.Stage.World.DescribeSystems());
        times.Sort();
        steady.Sort();
        var figures = new Dictionary<string, object>
        {
            ["result"] = run.Stage.Result ?? "time is up",
            ["ticks"] = times.Count,
            ["medianMs"] = At(times, 0.5),
            ["p99Ms"] = At(times, 0.99),
            ["bytesPerTick"] = steady.Count == 0 ? 0 : steady[steady.Count / 2],
            ["checksum"] = StateChecksum.Of(run.Stage.World).ToString("x16"),
        };
        run.Stage.AddFigures(figures);
        Console.WriteLine(JsonConvert.SerializeObject(figures));
        return 0;
    }

    /// <summary>Plays the whole game, with everything but the drawing itself.</summary>
    static int PlayJourney(Run run)
    {
        run.Picture.Overlay.Size = run.Picture.Screen * (720f / run.Picture.Screen.Y);
        while (!run.IsOver)
        {
            var start = Stopwatch.GetTimestamp();
            run.Frame(Tick);
            run.Picture.EndFrame(Tick);
            if (run.Options.Record == null)
                run.Sound.Advance(Tick);
            run.KeepPace(start, Tick);
        }
        run.CheckJourney();
        return 0;
    }

    static double At(List<double> sorted, double share) =>
        sorted.Count == 0 ? 0 : Math.Round(sorted[Math.Min(sorted.Count - 1, (int)(sorted.Count * share))], 4);
}
