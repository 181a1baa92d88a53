using Engine.Desktop;
using Engine.Hosting;
using Quorl;

namespace Pexa.App;

/// <summary>Remembers how the window was shown last, so that the next one opens like it. The player's settings say the
/// same, but they are read seconds later.</summary>
static class LastWindow
{
    const string Mode = "windowMode",
        Width = "windowWidth",
        Height = "windowHeight";

    /// <summary>Shows the window like the last one, or filling the screen if there was none.</summary>
    public static void Restore(Window window)
    {
        var prefs = new PlayerPrefsOriginal();
        var mode = (WindowMode)prefs.GetInt(Mode, (int)window.FirstMode);
        var width = prefs.GetInt(Width);
        var height = prefs.GetInt(Height);
        var fits = width > 0 && height > 0 && width <= window.ScreenSize.Width && height <= window.ScreenSize.Height;
        if (mode == WindowMode.Borderless || fits)
            window.Show(mode, width, height);
    }

    public static void Remember(Window window)
    {
        var (mode, width, height) = window.Shown;
        try
        {
            var prefs = new PlayerPrefsOriginal();
            prefs.SetInt(Mode, (int)mode);
            prefs.SetInt(Width, width);
            prefs.SetInt(Height, height);
            prefs.Save();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The next window may change its size while the game starts: {error.Message}");
        }
    }
}
