using System.Collections;

namespace Engine.Hosting;

/// <summary>What a step may yield to go on after the frame has been drawn.</summary>
public sealed class EndOfFrame
{
    public static readonly EndOfFrame Wait = new();
}

/// <summary>Work that is done in steps. The first step runs when it is started; what a step yields says when the next one comes:
/// nothing for the next frame, <see cref="EndOfFrame.Wait"/>, or other steps or a started routine, which end first.</summary>
public sealed class Routine
{
    internal readonly Stack<IEnumerator> Steps = new();
    internal List<Routine>? Followers;
    internal bool IsRunning,
        AtEndOfFrame;
    internal long Since;

    /// <summary>It has come to its end, failed or was stopped.</summary>
    public bool IsOver { get; internal set; }
}

/// <summary>Runs routines frame by frame, in the order in which they began to wait; its owner says when in the frame. An error
/// ends its routine and is logged.</summary>
public sealed class Routines : IDisposable
{
    readonly GameHost host;
    List<Routine> waiting = [],
        turn = [];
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

    /// <summary>No later step runs. What the steps hold in <c>using</c> and <c>finally</c> is let go.</summary>
    public void Stop(Routine? routine)
    {
        if (routine is { IsOver: false })
            End(routine);
    }

    /// <summary>Stops them all.</summary>
    public void Dispose()
    {
        disposed = true;
        host.FrameEnded -= EndFrame;
        foreach (var routine in waiting.Concat(turn).ToArray())
            Stop(routine);
    }

    public void Frame() => Run(atEndOfFrame: false);

    void EndFrame() => Run(atEndOfFrame: true);

    void Run(bool atEndOfFrame)
    {
        if (waiting.Count == 0)
            return;
        (waiting, turn) = (turn, waiting);
        foreach (var routine in turn)
        {
            if (routine.IsOver)
                continue;
            if (routine.AtEndOfFrame == atEndOfFrame && (atEndOfFrame || routine.Since < host.FrameCount))
                Advance(routine);
            else
                waiting.Add(routine);
        }
        turn.Clear();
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
