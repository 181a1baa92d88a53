/*
 * Keeps the window's mode and size in the player preferences: Remember writes them and Read builds
 * the next WindowShape from the same three keys.
 */
using Engine.Hosting;
using Quorl;

namespace Pexa.App;

/// <summary>Remembers how the window was shown last, so that the next one opens like it.</summary>
static class LastWindow
{
    const string Mode = "windowMode",
        Width = "windowWidth",
        Height = "windowHeight";

    public static WindowShape Read()
    {
        var prefs = new PlayerPrefsOriginal();
        // Stored as the number of the enum value, so renumbering WindowMode would change what
        // saved settings mean. Borderless applies when nothing is stored.
        var mode = (WindowMode)prefs.GetInt(Mode, (int)WindowMode.Borderless);
        return new WindowShape(mode, prefs.GetInt(Width), prefs.GetInt(Height));
    }

    public static void Remember(WindowShape shape)
    {
        try
        {
            var prefs = new PlayerPrefsOriginal();
            prefs.SetInt(Mode, (int)shape.Mode);
            prefs.SetInt(Width, shape.Width);
            prefs.SetInt(Height, shape.Height);
            prefs.Save();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The next window will open as the last one did: {error.Message}");
        }
    }
}
