using System.Runtime.InteropServices;

namespace Pexa.App;

/// <summary>Windows opens a console for a program that can print, unless it is started from one. A player who clicks on the game has no
/// use for it.</summary>
static partial class OwnConsole
{
    /// <summary>Call it before anything is printed: what has been opened for that can't be closed again.</summary>
    public static void Close()
    {
        if (OperatingSystem.IsWindows() && GetConsoleProcessList(new uint[1], 1) == 1)
            FreeConsole();
    }

    /// <returns>How many programs share the console; the list holds no more than fit in.</returns>
    [LibraryImport("kernel32")]
    private static partial uint GetConsoleProcessList(uint[] processes, uint length);

    [LibraryImport("kernel32")]
    private static partial int FreeConsole();
}
