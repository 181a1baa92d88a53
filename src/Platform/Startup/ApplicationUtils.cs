/*
 * Ends the program by setting WantsToQuit on the current GameHost, which must exist by then.
 */
using Engine.Hosting;
using Kestro.Routines;

namespace Pexa.Platform;

public static class ApplicationUtils
{
    /// <summary>Ends the program after this frame.</summary>
    public static void QuitApplication() => Routiner.GoOnNextFrame(QuitApplicationImmediately);

    public static void QuitApplicationImmediately() => GameHost.Current!.App.WantsToQuit = true;
}
