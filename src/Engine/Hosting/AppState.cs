using System.Diagnostics;
using System.Reflection;

namespace Engine.Hosting;

/// <summary>Whether the program is visible and has the focus, and other events of the system. The owner of the window
/// sets these, and others listen.</summary>
public sealed class AppState
{
    public const int NeverSleep = -1,
        SystemSleep = -2;

    const double MemoryCheckSeconds = 5;

    bool focused = true,
        paused,
        isShortOfMemory;
    double memoryCheckedAt;

    public static string Id => Assembly.GetEntryAssembly()?.GetName().Name ?? "";

    /// <summary>True for a build for developers, without optimisation.</summary>
    public static bool IsDevelopment { get; } =
        Assembly.GetEntryAssembly()?.GetCustomAttribute<DebuggableAttribute>() is { IsJITOptimizerDisabled: true };

    /// <summary>Raised when the machine runs out of memory, so that caches free what they can. It is raised again only
    /// after there was enough memory in between.</summary>
    public event Action? LowMemory;

    /// <summary>Raised when the program was asked to open one of its own links.</summary>
    public event Action<string>? LinkOpened;

    /// <summary>The last link that was opened, for those who subscribe after the event.</summary>
    public string? Link { get; private set; }

    /// <summary>Seconds without input for which the window keeps the screen on. <see cref="NeverSleep"/> keeps it on
    /// for ever, and <see cref="SystemSleep"/> leaves it to the system.</summary>
    public int SleepTimeout { get; set; } = SystemSleep;

    /// <summary>Memory in use, as a share of what the machine can use without trouble.</summary>
    public Func<double> MemoryLoad { get; set; } =
        () =>
            GC.GetGCMemoryInfo() is var info
                ? (double)info.MemoryLoadBytes / Math.Max(1, info.HighMemoryLoadThresholdBytes)
                : 0;

    public event Action<bool>? FocusChanged;
    public event Action<bool>? PauseChanged;

    /// <summary>Raised once, before anything is shut down.</summary>
    public event Action? Quitting;

    public bool Focused
    {
        get => focused;
        set
        {
            if (focused == value)
                return;
            focused = value;
            FocusChanged?.Invoke(value);
        }
    }

    /// <summary>True while the program is out of sight, because it is minimised or the machine sleeps.</summary>
    public bool Paused
    {
        get => paused;
        set
        {
            if (paused == value)
                return;
            paused = value;
            PauseChanged?.Invoke(value);
        }
    }

    /// <summary>Set when somebody asked the program to quit. The frame loop checks it.</summary>
    public bool WantsToQuit { get; set; }

    public void OpenLink(string link)
    {
        Link = link;
        LinkOpened?.Invoke(link);
    }

    public bool KeepsScreenAwake(double secondsWithoutInput) =>
        !paused && (SleepTimeout == NeverSleep || secondsWithoutInput < SleepTimeout);

    internal void WatchMemory(double time)
    {
        if (LowMemory == null || time < memoryCheckedAt + MemoryCheckSeconds)
            return;
        var wasShortOfMemory = isShortOfMemory;
        memoryCheckedAt = time;
        isShortOfMemory = MemoryLoad() >= 1;
        if (isShortOfMemory && !wasShortOfMemory)
            LowMemory();
    }

    internal void Quit()
    {
        var quitting = Quitting;
        Quitting = null;
        quitting?.Invoke();
    }
}
