using Engine.Entities;

namespace Engine.Hosting;

/// <summary>Something that has its turn each frame: a world, a scene, a user interface.</summary>
public interface IFrameStep
{
    void Frame(in FrameTime time);
}

/// <summary>Time of the frame. <see cref="Delta"/> is scaled by <see cref="GameHost.TimeScale"/>.</summary>
public readonly record struct FrameTime(
    long Frame,
    double Elapsed,
    float Delta,
    double UnscaledElapsed,
    float UnscaledDelta
);

/// <summary>The frame loop: one clock, one main thread, steps in the order in which they were added. A window drives it by
/// the real clock; tests and headless matches run it by hand.</summary>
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

    /// <summary>The host whose frames this thread runs: its youngest that still lives.</summary>
    public static GameHost? Current => current;

    public MainThread MainThread { get; } = new();
    public AppState App { get; } = new();

    /// <summary>After the steps of a frame, and after it was drawn.</summary>
    public event Action? FrameEnded;

    /// <summary>The last thing that is heard of the host.</summary>
    public event Action? Disposed;

    /// <summary>Seconds since the start, read live. A host that is run by hand only knows the time of its frames.</summary>
    public double RealTime => Clock?.Invoke() ?? unscaled;
    public Func<double>? Clock { get; set; }

    public IReadOnlyCollection<World> Worlds => worlds.Keys;
    public long FrameCount { get; private set; }
    public float TimeScale { get; set; } = 1;
    public FrameTime Time { get; private set; }

    public void Add(IFrameStep step) => steps.Add(step);

    public void Remove(IFrameStep step) => steps.Remove(step);

    /// <summary>Has its turn each frame before all steps, as clocks must.</summary>
    internal void AddEarly(IFrameStep step) => early.Add(step);

    /// <summary>Lets a world have its turn each frame, until it is disposed or removed.</summary>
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

    /// <summary>Gives one step its turn, for those who lead steps of their own. What goes wrong in it is logged.</summary>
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

    /// <summary>Runs frames by hand, each as long as a tick.</summary>
    public void RunFrames(int count, float delta = 1f / 60)
    {
        for (var i = 0; i < count; i++)
            RunFrame(delta);
    }

    /// <summary>In tests: an error of a step, system, behaviour or subscriber ends the run instead of being logged.</summary>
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
