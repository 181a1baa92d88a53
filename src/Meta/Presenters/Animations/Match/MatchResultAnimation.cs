/*
 * Brings in a round's result: the dialog fades in while the header slides and the board shrinks to
 * normal size, then a pause of half a second follows. Both Play methods share this entrance
 * through Enter and differ in what they add: a fade of the next-stage group, or an event for
 * subscribers.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Animates the entrance of a round's result.</summary>
public sealed class MatchResultAnimation : TweenAnimator
{
    readonly ReactiveEvent<Unit> _onContinueAnimationFinished = new();

    public CanvasGroup DialogAlpha { get; set; } = null!;
    public CanvasGroup ToNextStageAlpha { get; set; } = null!;
    public RectTransform HeaderPosition { get; set; } = null!;
    public RectTransform PlayersBoardPosition { get; set; } = null!;
    public IObservable<Unit> OnContinueAnimationFinished => _onContinueAnimationFinished;

    public void PlayNextRound() => Enter().Append(ToNextStageAlpha.FadeTo(1, 0.3f));

    /// <summary>
    /// The event comes about 1 s after the call: 0.5 s of entrance and 0.5 s of pause.
    /// </summary>
    public void PlayContinue() => Enter().OnComplete(() => _onContinueAnimationFinished.Raise(Unit.Default));

    protected override void OnEnabled() => Rewind();

    Sequence Enter()
    {
        Rewind();
        return InitSequence()
            .Append(DialogAlpha.FadeTo(1, 0.5f))
            .Join(HeaderPosition.MoveTo(new Vector2(0, -33.6f), 0.5f))
            .Join(PlayersBoardPosition.ScaleTo(1, 0.5f))
            .Append(0.5f);
    }

    void Rewind()
    {
        DialogAlpha.Alpha = 0;
        HeaderPosition.AnchoredPosition = new Vector2(-80, -36);
        PlayersBoardPosition.Scale = new Vector3(1.2f);
        ToNextStageAlpha.Alpha = 0;
    }
}
