using System.Diagnostics;
using System.Globalization;

namespace Engine.Hosting;

/// <summary>How much memory the program takes; cheap enough to ask in every frame.</summary>
public static class ProcessMemory
{
    const string Summary = "/proc/self/smaps_rollup";

    static readonly TimeSpan Refresh = TimeSpan.FromMilliseconds(500);
    static readonly Reading Reader = new();
    static long readAt;
    static volatile int megabytes;

    /// <summary>As the system counts it by share: of memory that several programs use, each has its part. Where the system doesn't tell
    /// that, the working set. The last reading of a worker thread; 0 before the first.</summary>
    public static int Megabytes
    {
        get
        {
            if (Stopwatch.GetElapsedTime(readAt) >= Refresh)
            {
                readAt = Stopwatch.GetTimestamp();
                ThreadPool.UnsafeQueueUserWorkItem(Reader, preferLocal: false);
            }

            return megabytes;
        }
    }

    /// <summary>The bytes that such a file says, or null without it.</summary>
    internal static long? ShareOf(string path)
    {
        const string label = "Pss:";
        if (!File.Exists(path))
            return null;
        var line = File.ReadLines(path).FirstOrDefault(line => line.StartsWith(label, StringComparison.Ordinal));
        var kilobytes = line?[label.Length..].Replace("kB", "", StringComparison.Ordinal);
        return long.TryParse(kilobytes, CultureInfo.InvariantCulture, out var count) ? count << 10 : null;
    }

    sealed class Reading : IThreadPoolWorkItem
    {
        public void Execute() => megabytes = (int)((ShareOf(Summary) ?? Environment.WorkingSet) >> 20);
    }
}
