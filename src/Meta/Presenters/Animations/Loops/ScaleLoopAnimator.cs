/*
 * Pulses a rect between DefaultScale and TargetScale times TargetScaleMultiplier. Animate copies
 * the current settings into a looped sequence, and EndPulse runs after each loop to stop it, count
 * it or build it anew when the settings have changed. The count in _completedLoops survives such a
 * rebuild, so LoopsCount holds for the whole run.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Pulses the scale of a rect. Duration and strength may change while it runs; the next pulse applies them.
/// </summary>
public sealed class ScaleLoopAnimator : TweenAnimator
{
    int _completedLoops;
    bool _stopOnLoopEnd;
    float _lastLoopDuration,
        _lastTargetScaleMultiplier;

    /// <summary>Rect that pulses; this object's own if null.</summary>
    public RectTransform? TargetTransform { get; set; }
    public float LoopDuration { get; set; } = 1;
    public float TargetScaleMultiplier { get; set; } = 1.5f;
    public Vector2 DefaultScale { get; set; } = Vector2.One;
    public Vector2 TargetScale { get; set; } = Vector2.One;
    public BlobAnimationCurve ScaleCurve { get; set; } = Motion.Bump;
    public BlobAnimationCurve ScaleCurveY { get; set; } = Motion.Bump;
    public bool CustomYCurve { get; set; }
    public int LoopsCount { get; set; } = -1;
    public LoopKind LoopType { get; set; }
    public bool PlayOnEnable { get; set; }

    public void Animate(bool resetLoopsCounter = true)
    {
        if (resetLoopsCounter)
            _completedLoops = 0;
        _stopOnLoopEnd = false;
        _lastLoopDuration = LoopDuration;
        _lastTargetScaleMultiplier = TargetScaleMultiplier;
        // Held in a local, so a new TargetTransform counts only from the next Animate.
        var target = TargetTransform ?? Rect;
        target.Scale = new Vector3(DefaultScale, 1);
        var peak = TargetScale * TargetScaleMultiplier;
        // Asks only for the pulses that are left: with LoopsCount 5 and 2 done, a rebuild loops 3
        // times. With -1 nothing is counted, so -1 is passed on.
        InitSequence()
            .Append(
                Tween
                    .To(() => target.Scale.X, x => target.Scale = target.Scale with { X = x }, peak.X, LoopDuration)
                    .Eased(ScaleCurve)
            )
            .Join(
                Tween
                    .To(() => target.Scale.Y, y => target.Scale = target.Scale with { Y = y }, peak.Y, LoopDuration)
                    .Eased(CustomYCurve ? ScaleCurveY : ScaleCurve)
            )
            .Looped(LoopsCount - _completedLoops, LoopType)
            .OnLoop(EndPulse);
    }

    /// <summary>
    /// Sets just a flag, so the pulse under way runs to its end; a call of Animate clears the flag
    /// again.
    /// </summary>
    public void StopOnLoopEnd() => _stopOnLoopEnd = true;

    public bool IsParametersChanged() =>
        LoopDuration != _lastLoopDuration || TargetScaleMultiplier != _lastTargetScaleMultiplier;

    public bool IsNextLoopAvailable() => LoopsCount < 0 || _completedLoops < LoopsCount;

    protected override void OnEnabled()
    {
        if (PlayOnEnable)
            Animate();
    }

    void EndPulse()
    {
        if (_stopOnLoopEnd)
        {
            Stop();
            return;
        }
        // Counts before the check below: after the third of 3 pulses, 3 < 3 is false and no
        // rebuild with 0 loops is asked for.
        if (LoopsCount > 0)
            _completedLoops++;
        if (IsNextLoopAvailable() && IsParametersChanged())
            Animate(false);
    }
}
