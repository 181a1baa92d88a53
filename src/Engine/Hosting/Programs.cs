using System.ComponentModel;
using System.Diagnostics;

namespace Engine.Hosting;

/// <summary>Starts other programs of the machine.</summary>
public static class Programs
{
    /// <summary>When true, programs are only logged and not started. It is set for runs without a player, which must
    /// not fill the desktop with browser windows.</summary>
    public static bool AreOnlyLogged { get; set; }

    /// <summary>Starts a program. No shell reads the arguments, so each arrives unchanged. If the program can't be
    /// started, that is logged, and the result is false.</summary>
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

/// <summary>A method that starts a program, as <see cref="Programs.Start"/> does.</summary>
public delegate bool ProgramStarter(string program, params string[] arguments);
