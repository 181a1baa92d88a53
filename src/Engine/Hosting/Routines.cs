using System.Collections;

namespace Engine.Hosting;

/// <summary>A routine yields this to continue after the frame has been drawn.</summary>
public sealed class EndOfFrame
{
    public static readonly EndOfFrame Wait = new();
}

/// <summary>Work that is done in steps over several frames. The first step runs at once. What a step yields decides
/// when the next one runs: null in the next frame, <see cref="EndOfFrame.Wait"/> at the end of this one, and other
/// steps or a started routine when those are done.</summary>
public sealed class Routine
{
    internal readonly Stack<IEnumerator> Steps = new();

    /// <summary>Routines that wait for the end of this one.</summary>
    internal List<Routine>? Followers;
    internal bool IsRunning,
        AtEndOfFrame;

    /// <summary>The frame in which the routine began to wait.</summary>
    internal long Since;

    /// <summary>True once the routine has ended, failed or been stopped.</summary>
    public bool IsOver { get; internal set; }
}

/// <summary>Runs routines in each frame, in the order in which they began to wait. The owner calls <see cref="Frame"/>.
/// An error ends the routine and is logged.</summary>
public sealed class Routines : IDisposable
{
    readonly GameHost host;
    List<Routine> waiting = [],
        current = [];
    bool disposed;

    public Routines(GameHost host)
    {
        this.host = host;
        host.FrameEnded += EndFrame;
    }

    public Routine Start(IEnumerator steps)
    {
        var routine = new Routine();
        routine.Steps.Push(steps);
        Advance(routine);
        return routine;
    }

    /// <summary>Stops a routine before its next step. Its <c>using</c> and <c>finally</c> blocks are still
    /// run.</summary>
    public void Stop(Routine? routine)
    {
        if (routine is { IsOver: false })
            End(routine);
    }

    /// <summary>Stops all routines.</summary>
    public void Dispose()
    {
        disposed = true;
        host.FrameEnded -= EndFrame;
        foreach (var routine in waiting.Concat(current).ToArray())
            Stop(routine);
    }

    public void Frame() => Run(atEndOfFrame: false);

    void EndFrame() => Run(atEndOfFrame: true);

    void Run(bool atEndOfFrame)
    {
        if (waiting.Count == 0)
            return;
        (waiting, current) = (current, waiting);
        foreach (var routine in current)
        {
            if (routine.IsOver)
                continue;
            if (routine.AtEndOfFrame == atEndOfFrame && (atEndOfFrame || routine.Since < host.FrameCount))
                Advance(routine);
            else
                waiting.Add(routine);
        }
        current.Clear();
    }

    void Advance(Routine routine)
    {
        while (!routine.IsOver)
        {
            var steps = routine.Steps.Peek();
            bool more;
            routine.IsRunning = true;
            try
            {
                more = steps.MoveNext();
            }
            catch (Exception error)
            {
                Log.Exception(error, "A routine failed.");
                routine.IsRunning = false;
                End(routine);
                return;
            }
            routine.IsRunning = false;
            if (routine.IsOver)
                Release(routine);
            else if (!more)
            {
                (routine.Steps.Pop() as IDisposable)?.Dispose();
                if (routine.Steps.Count == 0)
                    End(routine);
            }
            else if (steps.Current is IEnumerator inner)
                routine.Steps.Push(inner);
            else if (steps.Current is not Routine { IsOver: true })
            {
                Wait(routine, steps.Current);
                return;
            }
        }
    }

    void Wait(Routine routine, object? until)
    {
        if (until is Routine other)
        {
            (other.Followers ??= []).Add(routine);
            return;
        }
        routine.AtEndOfFrame = until is EndOfFrame;
        routine.Since = host.FrameCount;
        waiting.Add(routine);
    }

    void End(Routine routine)
    {
        routine.IsOver = true;
        if (!routine.IsRunning)
            Release(routine);
        foreach (var follower in routine.Followers ?? [])
        {
            if (disposed)
                Stop(follower);
            else
                Advance(follower);
        }
    }

    static void Release(Routine routine)
    {
        while (routine.Steps.TryPop(out var steps))
            (steps as IDisposable)?.Dispose();
    }
}
