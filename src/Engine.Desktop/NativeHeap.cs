using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>The memory of the C library, where a driver that draws by the processor keeps its textures.</summary>
static class NativeHeap
{
    const int TrimThreshold = -1;
    const int MapThreshold = -3;
    const int Megabyte = 1 << 20;

    /// <summary>Has large blocks go back to the system when they are freed. Left alone, the library on Linux keeps them as holes.</summary>
    public static void GiveLargeBlocksBack()
    {
        if (!OperatingSystem.IsLinux())
            return;
        _ = SetOption(MapThreshold, Megabyte / 2);

        // What each frame takes and frees again stays at hand.
        _ = SetOption(TrimThreshold, 16 * Megabyte);
    }

    /// <summary>Gives the holes between small blocks back too. It takes some milliseconds.</summary>
    public static void Trim()
    {
        if (OperatingSystem.IsLinux())
            _ = Trim(keptAtTheTop: 0);
    }

    [DllImport("libc.so.6", EntryPoint = "malloc_trim")]
    static extern int Trim(nuint keptAtTheTop);

    [DllImport("libc.so.6", EntryPoint = "mallopt")]
    static extern int SetOption(int option, int value);
}
