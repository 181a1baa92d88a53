using System.Diagnostics;

namespace Engine.Hosting;

/// <summary>How much memory the program takes; cheap enough to ask in every frame.</summary>
public static class ProcessMemory
{
    static readonly TimeSpan Refresh = TimeSpan.FromMilliseconds(500);
    static readonly Reading Reader = new();
    static long readAt;
    static volatile int megabytes;

    /// <summary>The last reading of a worker thread; 0 before the first.</summary>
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

    sealed class Reading : IThreadPoolWorkItem
    {
        public void Execute() => megabytes = (int)(Environment.WorkingSet >> 20);
    }
}
