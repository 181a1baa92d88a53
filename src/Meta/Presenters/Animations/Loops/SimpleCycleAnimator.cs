/*
 * Splits an animation into a start sequence and a repeating one, so that StartDelay is waited for
 * only once. A subclass builds the first in StartAnimation and lets it call Cycle, which adds its
 * tweens to the sequence from NewCycle.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Base of animations that start when their object is enabled, and repeat one cycle.</summary>
public abstract class SimpleCycleAnimator : TweenAnimator
{
    Sequence? _cycle;

    public float StartDelay { get; set; }

    /// <summary>Number of cycles; -1 repeats without end.</summary>
    public int LoopCount { get; set; } = -1;
    public bool OnEnable { get; set; } = true;
    public bool StopOnDisable { get; set; } = true;
    public float Duration { get; set; } = 1;
    public float Interval { get; set; }

    public abstract void StartAnimation();

    public override void Stop(bool complete = false)
    {
        base.Stop(complete);
        // The cycle is a sequence of its own, so it is ended here in addition to the one that the
        // base stops.
        _cycle?.Kill(complete);
    }

    protected abstract void Cycle();

    protected Sequence NewCycle()
    {
        // Ends the former cycle first, or two would move the same objects.
        _cycle?.Kill();
        return _cycle = new Sequence().Looped(LoopCount);
    }

    protected override void OnEnabled()
    {
        if (OnEnable)
            StartAnimation();
    }

    protected override void OnDisabled()
    {
        if (StopOnDisable)
            Stop(true);
    }
}
