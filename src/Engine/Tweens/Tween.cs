using Engine.Hosting;
using Engine.Scenes;

namespace Engine.Tweens;

/// <summary>What a further loop does: start over, run back, or go on from where the last one ended.</summary>
public enum LoopKind
{
    Restart,
    Yoyo,
    Incremental,
}

/// <summary>A change over time. It starts by itself in the next frame, and is over for good once it has come to its end or was
/// killed, unless it is kept. Within a <see cref="Sequence"/> that alone moves it.</summary>
public abstract partial class Tween
{
    double position;
    int cycle,
        epoch;
    bool hasRun,
        isOver;

    protected Tween(float duration)
    {
        Span = duration;
        TweenRunner.Current.Add(this);
    }

    /// <summary>Of one loop.</summary>
    public float Duration => (float)Span;
    private protected double Span { get; set; }

    /// <summary>Before the first loop.</summary>
    public float Delay
    {
        get;
        set => Settle(ref field, value);
    }

    /// <summary>-1 for no end.</summary>
    public int Loops
    {
        get;
        set => Settle(ref field, value);
    } = 1;
    public LoopKind LoopKind { get; set; }
    public float TimeScale { get; set; } = 1;

    /// <summary>Runs on while the game's time is slowed or stands still.</summary>
    public bool IsUnscaled { get; set; }

    /// <summary>Can be played again after its end; who made it must kill it.</summary>
    public bool IsKept { get; set; }
    public string? Id { get; set; }

    /// <summary>When this is destroyed, the tween ends where it stands.</summary>
    public SceneObject? Owner { get; set; }

    internal Action? AtEnd,
        AtLoop,
        AtUpdate,
        AtKill;

    public bool IsAlive { get; private set; } = true;
    public bool IsPlaying { get; private set; } = true;
    public bool IsEndless => Loops < 0;

    /// <summary>Seconds since its start, the delay left out.</summary>
    public float Time => (float)Math.Max(0, position - Delay);

    internal Sequence? Parent { get; private set; }
    internal double Length => IsEndless ? double.PositiveInfinity : Delay + Span * Loops;
    internal bool IsGone => !IsAlive || Owner is { IsDestroyed: true };

    public void Play() => IsPlaying = IsAlive && !isOver;

    public void Pause() => IsPlaying = false;

    /// <summary>From the beginning, with the values it started from the first time.</summary>
    public void Restart()
    {
        if (!IsAlive)
            return;
        epoch++;
        MoveTo(-1, false);
        IsPlaying = true;
    }

    /// <summary>Shows how things are at a time. What would have been called on the way is not.</summary>
    public void GoTo(float time, bool play = false)
    {
        if (!IsAlive)
            return;
        epoch++;
        MoveTo(Delay + Math.Max(0, time), false);
        IsPlaying = play && !isOver;
    }

    /// <summary>Jumps to the end; of the callbacks only that for the end is called. An endless one ends with its running loop.</summary>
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

    /// <summary>Ends it for good, where it stands or with a jump to the end as <see cref="Complete"/> does. Once more does nothing.</summary>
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

    /// <summary>Jumps to the end without a call.</summary>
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

    /// <summary>Brings the targets to where they are at a time; before 0 they are as they were at first.</summary>
    /// <param name="calls">Whether the callbacks on the way are called.</param>
    /// <param name="shift">How often what holds it has added itself up.</param>
    /// <returns>False when a callback killed, moved or restarted the whole: then nothing else may happen.</returns>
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

    /// <summary>Shows a time of one loop.</summary>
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

    void Settle<T>(ref T field, T value)
    {
        if (Parent != null)
            throw new InvalidOperationException(
                "Delay and loops of a tween must be set before a sequence takes it in."
            );
        field = value;
    }
}
