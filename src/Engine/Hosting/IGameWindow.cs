namespace Engine.Hosting;

public enum WindowMode
{
    Window,

    /// <summary>The window has the screen to itself, at the size that was asked for.</summary>
    Fullscreen,

    /// <summary>The window covers the screen, at the screen's own size.</summary>
    Borderless,
}

/// <summary>How a window is shown, with its size in pixels. Without a size, a full screen has the screen's own, and a
/// window the one that it had last, or else a good part of the screen.</summary>
public readonly record struct WindowShape(WindowMode Mode, int Width = 0, int Height = 0);

/// <summary>The settings of the window that players can change. Sizes are in pixels.</summary>
public interface IGameWindow
{
    (int Width, int Height) ScreenSize { get; }

    /// <summary>The sizes that the screen reports, each once; empty if it reports none.</summary>
    IReadOnlyList<(int Width, int Height)> ScreenSizes { get; }

    /// <summary>How the window is shown to a player who has not changed it.</summary>
    WindowShape FirstShape { get; }

    /// <summary>How the window is shown now.</summary>
    WindowShape Shape { get; }

    /// <summary>Changes the window. A full screen of a size that the screen lacks gets the screen's own, and a
    /// window that doesn't fit is made smaller.</summary>
    void Show(WindowShape shape);

    void WaitForScreen(bool waits);
}
