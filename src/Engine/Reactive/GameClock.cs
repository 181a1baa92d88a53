using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using System.Runtime.CompilerServices;
using Engine.Hosting;

namespace Engine.Reactive;

/// <summary>Lets the time operators of the reactive package use the game's time and main thread. Actions that are due
/// run at the start of a frame, the earliest first.</summary>
public sealed class GameClock : IScheduler, IFrameStep
{
    sealed record Clocks(GameClock Scaled, GameClock Unscaled);

    static readonly ConditionalWeakTable<GameHost, Clocks> All = [];

    readonly GameHost host;
    readonly bool isUnscaled;
    readonly ReactiveEvent<FrameTime> frames = new();
    readonly PriorityQueue<Action, (double due, long order)> queue = new();
    long order;

    GameClock(GameHost host, bool isUnscaled)
    {
        this.host = host;
        this.isUnscaled = isUnscaled;
        host.AddEarly(this);
    }

    /// <summary>The clocks of the current host. In a frame the unscaled one runs second.</summary>
    static Clocks Current =>
        All.GetValue(
            GameHost.Current ?? throw new InvalidOperationException("Time needs a running GameHost."),
            host => new Clocks(new GameClock(host, false), new GameClock(host, true))
        );

    /// <summary>Time that slows down and stops with the game.</summary>
    public static GameClock Scaled => Current.Scaled;
    public static GameClock Unscaled => Current.Unscaled;

    public DateTimeOffset Now => DateTimeOffset.UnixEpoch.AddSeconds(Seconds);

    internal IObservable<FrameTime> Frames => frames;
    double Seconds => isUnscaled ? host.Time.UnscaledElapsed : host.Time.Elapsed;

    public void Frame(in FrameTime time)
    {
        // Actions that are added from here on wait for the next frame. The microsecond allows for rounding errors in
        // times that were added up frame by frame.
        var known = order;
        while (queue.TryPeek(out _, out var next) && next.due <= Seconds + 1e-6 && next.order < known)
            queue.Dequeue()();
        frames.Raise(time);
    }

    /// <summary>Runs an action at once if called on the main thread, otherwise in that thread's next frame.</summary>
    public IDisposable Schedule<TState>(TState state, Func<IScheduler, TState, IDisposable> action)
    {
        if (host.MainThread.IsCurrent)
            return action(this, state);
        var work = new SingleAssignmentDisposable();
        host.MainThread.Post(() => Run(work, state, action));
        return work;
    }

    public IDisposable Schedule<TState>(TState state, TimeSpan dueTime, Func<IScheduler, TState, IDisposable> action)
    {
        var work = new SingleAssignmentDisposable();
        host.MainThread.Run(() =>
            queue.Enqueue(() => Run(work, state, action), (Seconds + Math.Max(0, dueTime.TotalSeconds), order++))
        );
        return work;
    }

    public IDisposable Schedule<TState>(
        TState state,
        DateTimeOffset dueTime,
        Func<IScheduler, TState, IDisposable> action
    ) => Schedule(state, dueTime - Now, action);

    void Run<TState>(SingleAssignmentDisposable work, TState state, Func<IScheduler, TState, IDisposable> action)
    {
        if (!work.IsDisposed)
            work.Disposable = action(this, state);
    }
}
