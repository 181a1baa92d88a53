/*
 * Sweeps a glare from GrareStartPosition to GrareEndPosition, optionally lights up a second group,
 * waits and repeats. AnimateWithStartDelay hides the glare and hands over to Animate after the
 * delay, which builds the looped sequence. Rewind prepares both the wait and each round.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>A glare that sweeps over something, again and again.</summary>
public sealed class ShineEffectAnimator : TweenAnimator
{
    public RectTransform MovingGlareRect { get; set; } = null!;
    public CanvasGroup GlareCanvasGroup { get; set; } = null!;
    public CanvasGroup? ShineCanvasGroup { get; set; }
    public float StartDelay { get; set; }
    public float IntervalDelay { get; set; }
    public Vector2 GrareStartPosition { get; set; }
    public Vector2 GrareEndPosition { get; set; }
    public Vector2 GrarePeakScale { get; set; } = Vector2.One;
    public float GrareDuration { get; set; } = 0.6f;
    public float ShineDuration { get; set; } = 0.6f;
    public BlobAnimationCurve GrarePositionCurve { get; set; } = Motion.Smooth;
    /// <summary>
    /// With the default 0.6 seconds the scale peaks after 0.66 × 0.6, about 0.4 seconds. The curve
    /// has to end at 0, because Rewind does not reset the scale.
    /// </summary>
    public BlobAnimationCurve GrareScaleCurve { get; set; } =
        new(new CurveKey(0, 0), new CurveKey(0.66f, 1), new CurveKey(1, 0));
    /// <summary>
    /// Constant 1, so the fade takes the glare to full alpha at once instead of by degrees.
    /// </summary>
    public BlobAnimationCurve GrareAlphaCurve { get; set; } = new(new CurveKey(0, 1), new CurveKey(1, 1));
    public BlobAnimationCurve ShineAlphaCurve { get; set; } = Motion.Bump;
    public int LoopsCount { get; set; } = -1;
    public LoopKind LoopType { get; set; }
    public bool AnimateOnEnable { get; set; } = true;

    public void AnimateWithStartDelay()
    {
        InitSequence().Append(StartDelay).OnComplete(Animate);
        // Runs now, not after the delay, so that the glare is out of sight while it waits.
        Rewind();
    }

    public void Animate()
    {
        var sweep = InitSequence()
            .Append(Rewind)
            .Append(MovingGlareRect.MoveTo(GrareEndPosition, GrareDuration).Eased(GrarePositionCurve))
            .Join(MovingGlareRect.ScaleTo(new Vector3(GrarePeakScale, 1), GrareDuration).Eased(GrareScaleCurve))
            .Join(GlareCanvasGroup.FadeTo(1, GrareDuration).Eased(GrareAlphaCurve));
        if (ShineCanvasGroup != null)
            sweep.Join(ShineCanvasGroup.FadeTo(1, ShineDuration).Eased(ShineAlphaCurve));
        // The interval follows the longer of the sweep and the shine, so a long ShineDuration
        // stretches the round.
        sweep.Append(IntervalDelay).Looped(LoopsCount, LoopType);
    }

    protected override void OnEnabled()
    {
        if (AnimateOnEnable)
            AnimateWithStartDelay();
    }

    void Rewind()
    {
        MovingGlareRect.AnchoredPosition = GrareStartPosition;
        GlareCanvasGroup.Alpha = 0;
        ShineCanvasGroup?.Alpha = 0;
    }
}
