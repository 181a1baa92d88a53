using System.ComponentModel;
using System.Diagnostics;

namespace Engine.Hosting;

/// <summary>Other programs of the machine.</summary>
public static class Programs
{
    /// <summary>Set for a run that nobody watches: it must not fill the desktop with browser windows.</summary>
    public static bool AreOnlyLogged { get; set; }

    /// <summary>Each argument arrives as one, whatever it holds: no shell reads them. False, with a line in the log, when the program
    /// can't be started.</summary>
    public static bool Start(string program, params string[] arguments)
    {
        if (AreOnlyLogged)
        {
            Log.Info($"'{program}' is not started in this run.");
            return true;
        }
        try
        {
            Process.Start(new ProcessStartInfo(program, arguments))?.Dispose();
            return true;
        }
        catch (Win32Exception error)
        {
            Log.Warning($"'{program}' can't be started: {error.Message}");
            return false;
        }
    }
}

/// <summary>Starts a program, as <see cref="Programs.Start"/> does.</summary>
public delegate bool ProgramStarter(string program, params string[] arguments);
