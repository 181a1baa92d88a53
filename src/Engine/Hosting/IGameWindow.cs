namespace Engine.Hosting;

public enum WindowMode
{
    Window,

    /// <summary>The window has the screen to itself, at the size that was asked for.</summary>
    Fullscreen,

    /// <summary>The window covers the screen, at the screen's own size.</summary>
    Borderless,
}

/// <summary>The settings of the window that players can change. Sizes are in pixels.</summary>
public interface IGameWindow
{
    (int Width, int Height) ScreenSize { get; }

    /// <summary>The sizes that the screen reports, each once; empty if it reports none.</summary>
    IReadOnlyList<(int Width, int Height)> ScreenSizes { get; }

    /// <summary>The size with which the window was opened.</summary>
    (int Width, int Height) FirstSize { get; }

    /// <summary>The mode of a player who has not chosen one.</summary>
    WindowMode FirstMode { get; }

    /// <summary>Changes the window. Asking for the same mode and size again does nothing, so a window that the player
    /// resized stays as it is.</summary>
    void Show(WindowMode mode, int width, int height);

    void WaitForScreen(bool waits);
}
