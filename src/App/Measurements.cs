using System.Diagnostics;
using Engine.Hosting;

namespace Pexa.App;

/// <summary>Lines of a journey that print how fast the game is, and how much memory it takes.</summary>
sealed class Measurements
{
    const int Megabyte = 1 << 20;

    readonly List<double> _frames = [];
    long _frameStarted = Stopwatch.GetTimestamp();
    DateTime _since = Process.GetCurrentProcess().StartTime.ToUniversalTime();
    TimeSpan _processorTime;

    public Measurements(GameHost host) => host.FrameEnded += EndFrame;

    /// <summary>Describes some frame times, given in milliseconds. The list is sorted by it.</summary>
    public static string Describe(List<double> frames)
    {
        if (frames.Count == 0)
            return "no frames";
        frames.Sort();
        return $"{frames.Count} frames, {frames.Average():0.0} ms on average, half of them within {frames[frames.Count / 2]:0.0} ms, "
            + $"99 of 100 within {frames[frames.Count * 99 / 100]:0.0} ms, the longest {frames[^1]:0.0} ms";
    }

    /// <summary>Prints the time and the frames since the last call, or since the process began.</summary>
    public void PrintTime(string name)
    {
        var now = DateTime.UtcNow;
        var processorTime = Environment.CpuUsage.TotalTime;
        Console.WriteLine(
            $"{name}: {(now - _since).TotalSeconds:0.00} s, {(processorTime - _processorTime).TotalSeconds:0.0} s of all processors; {Describe(_frames)}"
        );
        _since = now;
        _processorTime = processorTime;
        _frames.Clear();
    }

    /// <summary>Prints the memory of the process. The garbage is collected only after the working set has been
    /// read.</summary>
    public static void PrintMemory(string name)
    {
        using var process = Process.GetCurrentProcess();
        Console.WriteLine(
            $"{name}: {process.WorkingSet64 / Megabyte} MB in all, {process.PeakWorkingSet64 / Megabyte} MB at the peak, "
                + $"{GC.GetTotalMemory(forceFullCollection: true) / Megabyte} MB of living objects, {process.Threads.Count} threads"
        );
    }

    void EndFrame()
    {
        _frames.Add(Stopwatch.GetElapsedTime(_frameStarted).TotalMilliseconds);
        _frameStarted = Stopwatch.GetTimestamp();
    }
}
