namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// The transition between modules: a blot sweeps across the screen and covers it completely halfway through.
/// </summary>
public sealed class TransitionScreenAnimator : TweenAnimator, ITransitionScreenAnimator
{
    bool _animationInProgress;
    bool _pausesInMiddle;

    public RectTransform Blot { get; set; } = null!;
    public CanvasGroup Group { get; set; } = null!;

    /// <summary>Shown while an opening transition waits for <see cref="ResumeAnimation"/>.</summary>
    public SceneObject? WaitScreen { get; set; }
    public BlobAnimationCurve ScaleXCurve { get; set; } = Motion.Bump;
    public BlobAnimationCurve ScaleYCurve { get; set; } = Motion.Bump;
    public BlobAnimationCurve PositionCurve { get; set; } = Motion.Smooth;
    public Vector2 DefaultScale { get; set; } = Vector2.One;
    public Vector2 PeakScale { get; set; } = Vector2.One;
    public float Delay { get; set; }
    public float Duration { get; set; } = 0.5f;

    /// <summary>Share of the sweep after which the screen is covered.</summary>
    public float TransitionMomentDelta { get; set; } = 0.43f;

    /// <summary>Whether the blot stops where it should cover the screen. For checking that it does.</summary>
    public bool TestStopOnMiddle { get; set; }
    public Hash128 SoundBack { get; set; }
    public Hash128 SoundNext { get; set; }

    /// <summary>Plays a transition. While another one runs, the call is ignored together with its actions.</summary>
    public void AnimateTransition(
        TransitionType transitionType,
        Action? onComplete = null,
        Action? onMiddle = null,
        bool destroyOnComplete = false
    )
    {
        if (_animationInProgress)
            return;
        _animationInProgress = true;
        WaitScreen?.Active = false;
        PlaySound(transitionType == TransitionType.Next ? SoundNext : SoundBack);

        var mirror = transitionType == TransitionType.Next ? -1 : 1;
        var end = Rect.Size.X * mirror;
        Blot.SizeDelta = Rect.Size;
        Blot.Scale = new Vector3(DefaultScale.X * mirror, DefaultScale.Y, 1);
        Blot.AnchoredPosition = Blot.AnchoredPosition with { X = -end };
        InitSequence()
            .Append(Delay)
            .Append(() => SetShown(true))
            .Append(Blot.MoveXTo(end, Duration).Eased(PositionCurve))
            .Join(
                Tween
                    .To(() => Blot.Scale.X, x => Blot.Scale = Blot.Scale with { X = x }, PeakScale.X * mirror, Duration)
                    .Eased(ScaleXCurve)
            )
            .Join(
                Tween
                    .To(() => Blot.Scale.Y, y => Blot.Scale = Blot.Scale with { Y = y }, PeakScale.Y, Duration)
                    .Eased(ScaleYCurve)
            )
            .Insert(Delay + Duration * TransitionMomentDelta, PassMiddle)
            .OnComplete(() => End(onComplete, destroyOnComplete))
            .Unscaled();

        void PassMiddle()
        {
            onMiddle?.Invoke();
            if (!TestStopOnMiddle)
                return;
            Stop(false);
            _animationInProgress = false;
            onComplete?.Invoke();
        }
    }

    /// <summary>
    /// Plays a transition that pauses halfway until <see cref="ResumeAnimation"/> is called. If that has been called
    /// before, there is no pause.
    /// </summary>
    public void AnimateOpenTransition(TransitionType transitionType)
    {
        _pausesInMiddle = true;
        AnimateTransition(transitionType, onMiddle: PauseInMiddle);
    }

    public void TestAnimateTransitionNext() => AnimateTransition(TransitionType.Next);

    public void TestAnimateTransitionBack() => AnimateTransition(TransitionType.Back);

    public void ResumeAnimation()
    {
        _pausesInMiddle = false;
        WaitScreen?.Active = false;
        Current?.Play();
    }

    protected override void OnAwake() => SetShown(false);

    void PauseInMiddle()
    {
        if (!_pausesInMiddle)
            return;
        Current?.Pause();
        WaitScreen?.Active = true;
    }

    void SetShown(bool isShown)
    {
        Group.Alpha = isShown ? 1 : 0;
        Blot.Object.Active = isShown;
    }

    void End(Action? onComplete, bool destroy)
    {
        SetShown(false);
        // Cleared first, since the action may ask for the next transition.
        _animationInProgress = false;
        onComplete?.Invoke();
        if (destroy)
            Object.Destroy();
    }
}
