namespace Engine.Hosting;

public enum WindowMode
{
    Window,

    /// <summary>Has the screen to itself, at the size that is asked for.</summary>
    Fullscreen,

    /// <summary>Covers the screen, at the screen's own size.</summary>
    Borderless,
}

/// <summary>The window, as far as players have a say. Sizes are pixels.</summary>
public interface IGameWindow
{
    (int Width, int Height) ScreenSize { get; }

    /// <summary>What it was opened with.</summary>
    (int Width, int Height) FirstSize { get; }

    /// <summary>Asking again for the same does nothing, so a window that was dragged to a size keeps it.</summary>
    void Show(WindowMode mode, int width, int height);

    void WaitForScreen(bool waits);
}
