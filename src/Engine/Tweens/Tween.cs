using Engine.Hosting;
using Engine.Scenes;

namespace Engine.Tweens;

/// <summary>What each further loop does: starts over, runs backwards, or continues from where the last one
/// ended.</summary>
public enum LoopKind
{
    Restart,
    Yoyo,
    Incremental,
}

/// <summary>A change over time. It starts by itself in the next frame. Once it has ended or was killed, it can't be
/// used again, unless it is kept. Within a <see cref="Sequence"/>, only the sequence moves it.</summary>
public abstract partial class Tween
{
    double position;
    int cycle;

    /// <summary>Changes whenever the tween is killed, moved or restarted, so that a running step notices.</summary>
    int epoch;
    bool hasRun,
        isOver;

    protected Tween(float duration)
    {
        Span = duration;
        TweenRunner.Current.Add(this);
    }

    /// <summary>Seconds of a single loop.</summary>
    public float Duration => (float)Span;
    private protected double Span { get; set; }

    /// <summary>Seconds before the first loop.</summary>
    public float Delay
    {
        get;
        set => SetBeforeJoining(ref field, value);
    }

    /// <summary>Number of loops; -1 for no end.</summary>
    public int Loops
    {
        get;
        set => SetBeforeJoining(ref field, value);
    } = 1;
    public LoopKind LoopKind { get; set; }
    public float TimeScale { get; set; } = 1;

    /// <summary>When true, the tween runs on while the game's time is slowed or stopped.</summary>
    public bool IsUnscaled { get; set; }

    /// <summary>When true, the tween can be played again after its end. Whoever made it must then kill it.</summary>
    public bool IsKept { get; set; }
    public string? Id { get; set; }

    /// <summary>When this object is destroyed, the tween ends where it is.</summary>
    public SceneObject? Owner { get; set; }

    internal Action? AtEnd,
        AtLoop,
        AtUpdate,
        AtKill;

    public bool IsAlive { get; private set; } = true;
    public bool IsPlaying { get; private set; } = true;
    public bool IsEndless => Loops < 0;

    /// <summary>Seconds since the start, without the delay.</summary>
    public float Time => (float)Math.Max(0, position - Delay);

    internal Sequence? Parent { get; private set; }
    internal double Length => IsEndless ? double.PositiveInfinity : Delay + Span * Loops;
    internal bool IsGone => !IsAlive || Owner is { IsDestroyed: true };

    public void Play() => IsPlaying = IsAlive && !isOver;

    public void Pause() => IsPlaying = false;

    /// <summary>Plays from the beginning, with the values that it started from the first time.</summary>
    public void Restart()
    {
        if (!IsAlive)
            return;
        epoch++;
        MoveTo(-1, false);
        IsPlaying = true;
    }

    /// <summary>Shows the state at a time. Callbacks for the time in between are not called.</summary>
    public void GoTo(float time, bool play = false)
    {
        if (!IsAlive)
            return;
        epoch++;
        MoveTo(Delay + Math.Max(0, time), false);
        IsPlaying = play && !isOver;
    }

    /// <summary>Jumps to the end. Only the callback for the end is called. An endless tween jumps to the end of its
    /// current loop.</summary>
    public void Complete()
    {
        if (!IsAlive || isOver)
            return;
        epoch++;
        IsPlaying = false;
        Finish();
        isOver = true;
        if (Raise(AtEnd) && !IsKept)
            End();
    }

    /// <summary>Ends the tween for good. It stops where it is, or first jumps to the end as <see cref="Complete"/>
    /// does. Further calls do nothing.</summary>
    public void Kill(bool complete = false)
    {
        if (!IsAlive)
            return;
        if (complete)
            Complete();
        End();
    }

    void End()
    {
        if (!IsAlive)
            return;
        epoch++;
        IsAlive = IsPlaying = false;
        Raise(AtKill);
    }

    internal void Advance(in FrameTime time)
    {
        if (Owner is { IsDestroyed: true })
            End();
        if (!IsPlaying)
            return;
        var now = epoch;
        if (
            MoveTo(position + (IsUnscaled ? time.UnscaledDelta : time.Delta) * TimeScale, true)
            && isOver
            && epoch == now
            && !IsKept
        )
            End();
    }

    internal void JoinTo(Sequence parent)
    {
        if (Parent != null)
            throw new InvalidOperationException("A tween belongs to one sequence.");
        if (IsEndless)
            throw new InvalidOperationException("Within a sequence nothing can be endless; loop the sequence itself.");
        Parent = parent;
    }

    /// <summary>Jumps to the end without calling callbacks.</summary>
    internal void Finish()
    {
        if (!IsEndless)
            MoveTo(Length, false);
        else
        {
            hasRun = true;
            Turn(Span, false, 0);
        }
    }

    /// <summary>Sets the targets to their state at a time. Before 0 they are as they were at first.</summary>
    /// <param name="calls">Whether to call the callbacks for the time in between.</param>
    /// <param name="shift">How many times the surrounding sequence has already added up its incremental loops.</param>
    /// <returns>False when a callback killed, moved or restarted the whole. Then nothing else may happen.</returns>
    internal bool MoveTo(double time, bool calls, int shift = 0)
    {
        var wasOver = isOver;
        position = Math.Clamp(time, 0, Length);
        var now = Math.Min(time, Length) - Delay;
        isOver = now >= 0 && time >= Length;
        if (now < 0)
        {
            while (cycle > 0)
                StepBack(shift);
            if (hasRun)
                Show(-1, false, shift);
            return true;
        }
        hasRun = true;
        var goal = Span <= 0 ? Math.Max(0, Loops - 1) : (int)Math.Min(now / Span, IsEndless ? int.MaxValue : Loops - 1);
        while (cycle < goal)
        {
            if (!Turn(Span, calls, shift) || calls && !Raise(AtLoop))
                return false;
            cycle++;
            if (LoopKind != LoopKind.Yoyo)
                Turn(-1, false, shift);
        }
        while (cycle > goal)
            StepBack(shift);
        if (!Turn(isOver ? Span : now - cycle * Span, calls, shift))
            return false;
        if (!calls)
            return true;
        if (!Raise(AtUpdate))
            return false;
        if (!isOver || wasOver)
            return true;
        IsPlaying = false;
        return Raise(AtLoop) && Raise(AtEnd);
    }

    void StepBack(int shift)
    {
        if (LoopKind == LoopKind.Yoyo)
            Turn(0, false, shift);
        else
            Turn(-1, false, shift);
        cycle--;
        Turn(Span, false, shift);
    }

    bool Turn(double time, bool calls, int shift) =>
        Show(
            LoopKind == LoopKind.Yoyo && cycle % 2 == 1 ? Span - time : time,
            calls,
            LoopKind == LoopKind.Incremental ? shift * Math.Max(1, Loops) + cycle : shift
        );

    /// <summary>Shows the state at a time within a loop.</summary>
    private protected abstract bool Show(double time, bool calls, int shift);

    private protected bool Raise(Action? action)
    {
        if (action == null)
            return true;
        Tween root = this;
        while (root.Parent != null)
            root = root.Parent;
        var before = root.epoch;
        try
        {
            action();
        }
        catch (Exception error)
        {
            Log.Exception(error, $"A callback of the tween '{root.Id}' failed.");
        }
        return root.epoch == before;
    }

    void SetBeforeJoining<T>(ref T field, T value)
    {
        if (Parent != null)
            throw new InvalidOperationException(
                "Delay and loops of a tween must be set before a sequence takes it in."
            );
        field = value;
    }
}
