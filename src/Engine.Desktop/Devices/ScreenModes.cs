using System.Runtime.InteropServices;

namespace Engine.Desktop.Devices;

/// <summary>Asks the system for the sizes that the screen can show, which the window library doesn't tell.</summary>
static unsafe class ScreenModes
{
    /// <summary>Numbers for each size: width and height, first in pixels and then in millimetres.</summary>
    const int LinuxFields = 4;

    const string LinuxLibrary = "libXrandr.so.2";

    /// <summary>Returns the sizes, some of them more than once; none on a system that can't be asked.</summary>
    /// <param name="display">The connection to the display on Linux.</param>
    public static List<(int Width, int Height)> Read(nint display)
    {
        var sizes = new List<(int, int)>();
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad(LinuxLibrary, out _))
        {
            var first = ReadSizes(display, 0, out var count);
            for (var i = 0; i < count; i++)
                sizes.Add((first[i * LinuxFields], first[i * LinuxFields + 1]));
        }
        else if (OperatingSystem.IsWindows())
        {
            var mode = new WindowsMode { Size = (ushort)sizeof(WindowsMode) };
            for (var i = 0; ReadMode(0, i, ref mode) != 0; i++)
                sizes.Add((mode.Width, mode.Height));
        }
        return sizes;
    }

    [DllImport(LinuxLibrary, EntryPoint = "XRRSizes")]
    static extern int* ReadSizes(nint display, int screen, out int count);

    [DllImport("user32.dll", EntryPoint = "EnumDisplaySettingsW")]
    static extern int ReadMode(nint device, int index, ref WindowsMode mode);

    [StructLayout(LayoutKind.Explicit, Size = 220)]
    struct WindowsMode
    {
        [FieldOffset(68)]
        public ushort Size;

        [FieldOffset(172)]
        public int Width;

        [FieldOffset(176)]
        public int Height;
    }
}
