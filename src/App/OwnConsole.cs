using System.Runtime.InteropServices;

namespace Pexa.App;

/// <summary>Closes the console that Windows opens for a program that can print, unless it was started from a console.
/// Players who click on the game have no use for it.</summary>
static partial class OwnConsole
{
    /// <summary>Call this before anything is printed: the streams that are opened for printing can't be closed
    /// again.</summary>
    public static void Close()
    {
        if (OperatingSystem.IsWindows() && GetConsoleProcessList(new uint[1], 1) == 1)
            FreeConsole();
    }

    /// <returns>The number of programs that share the console, even if the list is too short for them.</returns>
    [LibraryImport("kernel32")]
    private static partial uint GetConsoleProcessList(uint[] processes, uint length);

    [LibraryImport("kernel32")]
    private static partial int FreeConsole();
}
