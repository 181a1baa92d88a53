using System.Diagnostics;
using System.Reflection;

namespace Engine.Hosting;

/// <summary>Whether the player is with the program. Who owns the window says so; others listen.</summary>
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

    /// <summary>Built for developers, without optimisation.</summary>
    public static bool IsDevelopment { get; } =
        Assembly.GetEntryAssembly()?.GetCustomAttribute<DebuggableAttribute>() is { IsJITOptimizerDisabled: true };

    /// <summary>The machine is running out of memory: caches should let go of what they can. Once each time it comes to that.</summary>
    public event Action? LowMemory;

    /// <summary>The program was asked to open a link of its own.</summary>
    public event Action<string>? LinkOpened;

    /// <summary>The last such link, for those who come too late for the event.</summary>
    public string? Link { get; private set; }

    /// <summary>Seconds without input for which the window keeps the screen awake; <see cref="NeverSleep"/> for ever, and
    /// <see cref="SystemSleep"/> not at all.</summary>
    public int SleepTimeout { get; set; } = SystemSleep;

    /// <summary>The share of the machine's memory that is in use, where 1 is as much as is good for it.</summary>
    public Func<double> MemoryLoad { get; set; } =
        () =>
            GC.GetGCMemoryInfo() is var info
                ? (double)info.MemoryLoadBytes / Math.Max(1, info.HighMemoryLoadThresholdBytes)
                : 0;

    public event Action<bool>? FocusChanged;
    public event Action<bool>? PauseChanged;

    /// <summary>Once, before anything is taken down.</summary>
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

    /// <summary>The program is out of sight: minimised, or the machine sleeps.</summary>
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

    /// <summary>Someone asked for the end; the frame loop looks at it.</summary>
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
        var was = isShortOfMemory;
        (memoryCheckedAt, isShortOfMemory) = (time, MemoryLoad() >= 1);
        if (isShortOfMemory && !was)
            LowMemory();
    }

    internal void Quit()
    {
        var quitting = Quitting;
        Quitting = null;
        quitting?.Invoke();
    }
}
