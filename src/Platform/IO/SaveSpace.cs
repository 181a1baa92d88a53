using Engine.Hosting;
using Kestro.Libs.IO;

namespace Pexa.Platform;

/// <summary>The room on the disk that the game needs to save what the player does.</summary>
public static class SaveSpace
{
    /// <summary>Bytes that must be free. A first session saves less.</summary>
    const int Needed = 4 << 20;

    public static bool IsMissing
    {
        get
        {
            try
            {
                Require();
                return false;
            }
            catch (IOException error)
            {
                return IsDiskFull(error);
            }
        }
    }

    /// <summary>Throws an exception that says what to do if nothing can be saved.</summary>
    public static void Require() => DataFolder.Require("gamedata", Needed);

    /// <summary>Says why a file can't be saved, always in the same words, so that the log has them once. Those of the system
    /// name a temporary file.</summary>
    public static string ReasonOf(Exception error) =>
        IsDiskFull(error) ? "the disk is full." : $"{error.GetType().Name}.";

    /// <summary>Whether an error, or what caused it, means a full disk.</summary>
    public static bool IsDiskFull(Exception? error) =>
        error != null && (error.IsDiskFull() || IsDiskFull(error.InnerException));
}
