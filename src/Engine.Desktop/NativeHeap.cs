using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>The memory of the C library, where a driver that draws by the processor keeps its textures.</summary>
static class NativeHeap
{
    const int TrimThreshold = -1;
    const int TopPad = -2;
    const int MapThreshold = -3;
    const int Megabyte = 1 << 20;

    /// <summary>Has large blocks, such as textures, go back to the system when they are freed: left alone, the library on Linux keeps them as
    /// holes. The small ones that each frame takes and frees again stay at hand, since getting them back from the system took longer than drawing.</summary>
    public static void Configure()
    {
        if (!OperatingSystem.IsLinux())
            return;
        _ = SetOption(MapThreshold, Megabyte / 2);
        _ = SetOption(TopPad, 64 * Megabyte);
        _ = SetOption(TrimThreshold, 256 * Megabyte);
    }

    /// <summary>Gives all free memory back, the holes between small blocks too. The next frames have to ask for theirs again, so this is for
    /// quiet moments.</summary>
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
