using System.Diagnostics;
using System.Globalization;

namespace Engine.Hosting;

/// <summary>The memory that the program uses. Reading it is cheap enough for every frame.</summary>
public static class ProcessMemory
{
    const string Summary = "/proc/self/smaps_rollup";

    static readonly TimeSpan Refresh = TimeSpan.FromMilliseconds(500);
    static readonly Reading Reader = new();
    static long readAt;
    static volatile int megabytes;

    /// <summary>Memory in use, with only this program's share of what several programs use together. Where the system
    /// doesn't tell that, the working set. A worker thread updates the value; it is 0 at first.</summary>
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

    /// <summary>Reads the number of bytes from a file such as <see cref="Summary"/>. Null if there is no such
    /// file.</summary>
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
