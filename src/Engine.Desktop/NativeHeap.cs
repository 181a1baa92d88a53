using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>Settings for the memory of the C library. A driver that draws with the processor keeps its textures
/// there.</summary>
static class NativeHeap
{
    const int TrimThreshold = -1;
    const int TopPad = -2;
    const int MapThreshold = -3;
    const int Megabyte = 1 << 20;

    /// <summary>Makes the library return large blocks, such as textures, to the system when they are freed; on Linux it
    /// would otherwise keep them. Small blocks stay in the library, because each frame needs them again, and asking the
    /// system for them took longer than drawing.</summary>
    public static void Configure()
    {
        if (!OperatingSystem.IsLinux())
            return;
        _ = SetOption(MapThreshold, Megabyte / 2);
        _ = SetOption(TopPad, 64 * Megabyte);
        _ = SetOption(TrimThreshold, 256 * Megabyte);
    }

    /// <summary>Returns all free memory to the system, also that between used blocks. The next frames have to ask for
    /// theirs again, so call it only when a pause doesn't matter.</summary>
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
