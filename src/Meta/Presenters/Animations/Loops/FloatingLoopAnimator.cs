/*
 * Runs two independent loops on one rect, a drift in position and a turn around Z. The drift uses
 * the animator's main sequence and the turn has its own, so they can differ in length and be
 * stopped separately. Both start from a rest pose that is remembered at the first start. With
 * AnimateOnEnable they follow the object's enabling and disabling; otherwise the caller starts and
 * stops them.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Lets something drift up and down, and rock if <see cref="RotationOffset"/> isn't 0. Each start picks a random
/// duration, so that neighbours fall out of step.
/// </summary>
public sealed class FloatingLoopAnimator : TweenAnimator
{
    /// <summary>
    /// Swings around the rest pose instead of away from it. With the default offset of 32 the rect
    /// moves from 16 below rest to 16 above and back; equal first and last keys keep the loop free
    /// of jumps.
    /// </summary>
    static readonly BlobAnimationCurve Swing = new(
        new CurveKey(0, -0.5f),
        new CurveKey(0.5f, 0.5f),
        new CurveKey(1, -0.5f)
    );

    Sequence? _rotationSequence;
    /// <summary>
    /// Null until the first start, then kept for good, so a later change to the layout position is
    /// overwritten at the next start.
    /// </summary>
    Vector2? _restPosition;
    Vector3? _restRotation;

    /// <summary>Rect that moves; this object's own if null.</summary>
    public RectTransform? MovingRect { get; set; }
    public float EffectStrength { get; set; } = 1;
    public Vector2 ForegroundPositionOffset { get; set; } = new(0, 32);
    public float LoopDuration { get; set; } = 10;
    public float LoopDurationRandomOffset { get; set; } = 2;
    public float SequenceStartTimepoint { get; set; }
    public float RotationOffset { get; set; }
    public float RotationLoopDuration { get; set; } = 10;
    public BlobAnimationCurve PositionCurve { get; set; } = Swing;
    public BlobAnimationCurve RotationCurve { get; set; } = Swing;
    public int LoopsCount { get; set; } = -1;
    public LoopKind LoopType { get; set; }
    public bool AnimateOnEnable { get; set; } = true;

    RectTransform Moving => MovingRect ?? Rect;

    public void AnimateFloatingLoop()
    {
        // Starts from the rest position; otherwise each start would carry the rect further away.
        Moving.AnchoredPosition = _restPosition ??= Moving.AnchoredPosition;
        // The lower limit keeps the duration positive when the random offset is larger than
        // LoopDuration.
        var duration = MathF.Max(0.1f, Motion.RandomAround(LoopDuration, LoopDurationRandomOffset));
        var goal = Moving.AnchoredPosition + ForegroundPositionOffset * EffectStrength;
        Loop(InitSequence().Append(Moving.MoveTo(goal, duration).Eased(PositionCurve)));
    }

    public void AnimateRotationLoop()
    {
        if (RotationOffset == 0)
            return;
        // The old sequence has to go before the field is overwritten, or two of them would turn
        // the same rect.
        StopRotationSequence();
        Moving.Rotation = _restRotation ??= Moving.Rotation;
        var goal = Moving.Rotation + new Vector3(0, 0, RotationOffset);
        Loop(
            _rotationSequence = GetNewSequence().Append(Moving.TurnTo(goal, RotationLoopDuration).Eased(RotationCurve))
        );
    }

    public void StopFloatingLoop() => Stop();

    public void StopRotationSequence() => _rotationSequence?.Kill();

    protected override void OnEnabled()
    {
        if (!AnimateOnEnable)
            return;
        AnimateFloatingLoop();
        AnimateRotationLoop();
    }

    protected override void OnDisabled()
    {
        if (!AnimateOnEnable)
            return;
        StopFloatingLoop();
        StopRotationSequence();
    }

    /// <summary>
    /// Both loops begin at SequenceStartTimepoint, so a value above 0 starts them part of the way
    /// through.
    /// </summary>
    void Loop(Sequence sequence) => sequence.Looped(LoopsCount, LoopType).GoTo(SequenceStartTimepoint, play: true);
}
