/*
 * Drives a waiting indicator with three cached sequences: show, pulse and hide. Each is built on
 * first use through NewReusableSequence; later calls only set the starting values and restart it.
 * Show and hide pause each other, since both write the alpha of IndicatorCanvasGroup.
 * ClearCachedSequences kills all three, also on destruction.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// An indicator that pops in, pulses while something is awaited, and fades. A match shows it often, so each of its
/// sequences is created once and reused.
/// </summary>
public sealed class DispenserLoadingIndicatorAnimator : TweenAnimator
{
    /// <summary>
    /// Null before first use and after ClearCachedSequences. Durations, end values and curves are
    /// read when a sequence is built, so a later change to those properties needs
    /// ClearCachedSequences to take effect.
    /// </summary>
    Sequence? _bounceLoopCachedSequence,
        _showCachedSequence,
        _hideCachedSequence;
    /// <summary>
    /// The cached sequence keeps the completion lambda it was built with. The lambda reads this
    /// field, because one that captured the parameter would go on calling the first caller's
    /// callback.
    /// </summary>
    Action? _onHidden;

    public CanvasGroup IndicatorCanvasGroup { get; set; } = null!;
    public CanvasGroup OutlineCanvasGroup { get; set; } = null!;
    public CanvasGroup BarCanvasGroup { get; set; } = null!;
    public RectTransform OutlineRect { get; set; } = null!;
    public RectTransform IndicatorRect { get; set; } = null!;
    public float BounceLoopDuration { get; set; } = 0.8f;
    public float OutlineDefaultScale { get; set; } = 1;
    public float OutlineMaxScale { get; set; } = 1.25f;
    public float OutlineMinAlpha { get; set; } = 0.2f;
    public float OutlineMaxAlpha { get; set; } = 1;
    public float BarMaxAlpha { get; set; } = 1;
    public float BarMinAlpha { get; set; } = 0.7f;
    public float OutlineHideDuration { get; set; } = 0.15f;
    public float BarHideDuration { get; set; } = 0.15f;
    public float BarShowAlphaDuration { get; set; } = 0.15f;
    public float BarShowScaleDuration { get; set; } = 0.25f;
    public BlobAnimationCurve SizeBounceCurve { get; set; } = Motion.Bump;
    public BlobAnimationCurve AlphaBounceCurve { get; set; } = Motion.Bump;
    public BlobAnimationCurve IndicatorShowScaleCurve { get; set; } = Motion.Overshoot;
    public float IndicatorPreshowScale { get; set; } = 0.5f;
    public LoopKind BounceLoopType { get; set; }
    public bool AnimateOnEnable { get; set; }

    public void AnimateShow()
    {
        // A hide still running would pull the alpha towards 0 while the show raises it.
        _hideCachedSequence?.Pause();
        IndicatorCanvasGroup.Alpha = 0;
        IndicatorRect.Scale = new Vector3(IndicatorPreshowScale);
        _showCachedSequence ??= NewReusableSequence()
            .Append(IndicatorCanvasGroup.FadeTo(1, BarShowAlphaDuration).Eased(Ease.InOutSine))
            .Join(IndicatorRect.ScaleTo(1, BarShowScaleDuration).Eased(IndicatorShowScaleCurve));
        _showCachedSequence.Restart();
    }

    public void AnimateBounceLoop()
    {
        BarCanvasGroup.Alpha = BarMinAlpha;
        OutlineCanvasGroup.Alpha = OutlineMinAlpha;
        OutlineRect.Scale = new Vector3(OutlineDefaultScale);
        // With the default curve a cycle returns to its start, so the loop has no jump: the
        // outline grows from 1 to 1.25 in 0.4 s and is back at 1 after 0.8 s.
        _bounceLoopCachedSequence ??= NewReusableSequence()
            .Append(OutlineRect.ScaleTo(OutlineMaxScale, BounceLoopDuration).Eased(SizeBounceCurve))
            .Join(OutlineCanvasGroup.FadeTo(OutlineMaxAlpha, BounceLoopDuration).Eased(AlphaBounceCurve))
            .Join(BarCanvasGroup.FadeTo(BarMaxAlpha, BounceLoopDuration).Eased(AlphaBounceCurve))
            .Looped(-1, BounceLoopType);
        _bounceLoopCachedSequence.Restart();
    }

    /// <summary>
    /// Pauses instead of killing, so that AnimateBounceLoop can restart the same sequence. The
    /// outline and the bar stay as they are at that moment.
    /// </summary>
    public void StopBounceLoop() => _bounceLoopCachedSequence?.Pause();

    /// <summary>Hides the indicator. When this is called repeatedly, only the latest callback is called.</summary>
    public void AnimateHide(Action? onComplete = null)
    {
        _showCachedSequence?.Pause();
        _onHidden = onComplete;
        _hideCachedSequence ??= NewReusableSequence()
            .Append(IndicatorCanvasGroup.FadeTo(0, BarHideDuration).Eased(Ease.InOutSine))
            .Join(OutlineCanvasGroup.FadeTo(0, OutlineHideDuration).Eased(Ease.InOutSine))
            .OnComplete(() => _onHidden?.Invoke());
        _hideCachedSequence.Restart();
    }

    public void ClearCachedSequences()
    {
        _bounceLoopCachedSequence?.Kill();
        _showCachedSequence?.Kill();
        _hideCachedSequence?.Kill();
        // Without this the next call would restart a killed sequence instead of building a new
        // one.
        _bounceLoopCachedSequence = _showCachedSequence = _hideCachedSequence = null;
    }

    protected override void OnEnabled()
    {
        if (!AnimateOnEnable)
            return;
        AnimateShow();
        AnimateBounceLoop();
    }

    protected override void OnDisabled()
    {
        // Stops the loop only where OnEnabled starts it; otherwise whoever started it must stop
        // it.
        if (AnimateOnEnable)
            StopBounceLoop();
    }

    protected override void OnDestroyed() => ClearCachedSequences();

    Sequence NewReusableSequence()
    {
        var sequence = GetNewSequence();
        // Keeps the sequence usable after it completes, which Restart relies on.
        sequence.IsKept = true;
        return sequence;
    }
}
