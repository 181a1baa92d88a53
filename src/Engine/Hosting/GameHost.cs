using Engine.Entities;

namespace Engine.Hosting;

/// <summary>Something that the host runs in each frame, such as a world, a scene or a user interface.</summary>
public interface IFrameStep
{
    void Frame(in FrameTime time);
}

/// <summary>The time of a frame. <see cref="Elapsed"/> and <see cref="Delta"/> are scaled by
/// <see cref="GameHost.TimeScale"/>.</summary>
public readonly record struct FrameTime(
    long Frame,
    double Elapsed,
    float Delta,
    double UnscaledElapsed,
    float UnscaledDelta
);

/// <summary>Runs the frames of the game on the main thread. In each frame the steps run in the order in which they were
/// added. A window calls <see cref="RunFrame"/> by the real clock; tests and matches without a window call it
/// themselves.</summary>
public sealed partial class GameHost : IDisposable
{
    readonly List<IFrameStep> early = [],
        steps = [];
    readonly Dictionary<World, WorldStep> worlds = [];

    [ThreadStatic]
    static GameHost? current;
    double elapsed,
        unscaled;

    public GameHost() => current = this;

    /// <summary>The host that runs frames on this thread: the latest one that was created and not disposed.</summary>
    public static GameHost? Current => current;

    public MainThread MainThread { get; } = new();
    public AppState App { get; } = new();

    /// <summary>Raised after the steps of a frame, and after it was drawn.</summary>
    public event Action? FrameEnded;

    /// <summary>Raised at the very end of <see cref="Dispose"/>.</summary>
    public event Action? Disposed;

    /// <summary>Seconds since the start, also within a frame. Without a <see cref="Clock"/>, the time of the latest
    /// frame.</summary>
    public double RealTime => Clock?.Invoke() ?? unscaled;
    public Func<double>? Clock { get; set; }

    public IReadOnlyCollection<World> Worlds => worlds.Keys;
    public long FrameCount { get; private set; }
    public float TimeScale { get; set; } = 1;
    public FrameTime Time { get; private set; }

    public void Add(IFrameStep step) => steps.Add(step);

    public void Remove(IFrameStep step) => steps.Remove(step);

    /// <summary>Adds a step that runs before all others, for clocks.</summary>
    internal void AddEarly(IFrameStep step) => early.Add(step);

    /// <summary>Updates a world in each frame, until it is disposed or removed.</summary>
    public void Add(World world)
    {
        var step = new WorldStep(world);
        worlds[world] = step;
        steps.Add(step);
    }

    public void Remove(World world)
    {
        if (worlds.Remove(world, out var step))
            steps.Remove(step);
    }

    public void RunFrame(float delta, Action? draw = null)
    {
        unscaled += delta;
        elapsed += delta * TimeScale;
        Time = new FrameTime(++FrameCount, elapsed, delta * TimeScale, unscaled, delta);
        MainThread.Drain();
        App.WatchMemory(unscaled);
        for (var i = 0; i < early.Count; i++)
            Run(early[i], Time);
        for (var i = 0; i < steps.Count; i++)
            Run(steps[i], Time);
        draw?.Invoke();
        FrameEnded?.Invoke();
    }

    /// <summary>Runs a single step, for those who manage steps of their own. Errors in it are logged.</summary>
    public void Run(IFrameStep step, in FrameTime time)
    {
        try
        {
            step.Frame(time);
        }
        catch (Exception error) when (!Strict)
        {
            Log.Once(LogLevel.Exception, $"{step.GetType().Name} failed in a frame: {error}");
        }
    }

    /// <summary>Runs a number of frames, each as long as a tick by default.</summary>
    public void RunFrames(int count, float delta = 1f / 60)
    {
        for (var i = 0; i < count; i++)
            RunFrame(delta);
    }

    /// <summary>For tests: an error of a step, system, behaviour or subscriber ends the run instead of being
    /// logged.</summary>
    public bool Strict { get; set; }

    /// <summary>Whether the host of this thread is <see cref="Strict"/>.</summary>
    public static bool IsStrict => current is { Strict: true };

    public void Dispose()
    {
        App.Quit();
        foreach (var world in worlds.Keys.ToArray())
        {
            Remove(world);
            world.Dispose();
        }
        Disposed?.Invoke();
        Disposed = null;
        if (current == this)
            current = null;
    }
}
