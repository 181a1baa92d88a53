namespace Engine.Hosting;

/// <summary>Whether the player is with the program. Who owns the window says so; others listen.</summary>
public sealed class AppState
{
    bool focused = true, paused;

    public event Action<bool>? FocusChanged;
    public event Action<bool>? PauseChanged;

    /// <summary>Once, before anything is taken down.</summary>
    public event Action? Quitting;

    public bool Focused
    {
        get => focused;
        set
        {
            if (focused == value) return;
            focused = value;
            FocusChanged?.Invoke(value);
        }
    }

    /// <summary>The program is out of sight: minimised, or the machine sleeps.</summary>
    public bool Paused
    {
        get => paused;
        set
        {
            if (paused == value) return;
            paused = value;
            PauseChanged?.Invoke(value);
        }
    }

    /// <summary>Someone asked for the end; the frame loop looks at it.</summary>
    public bool WantsToQuit { get; set; }

    internal void Quit()
    {
        var quitting = Quitting;
        Quitting = null;
        quitting?.Invoke();
    }
}
