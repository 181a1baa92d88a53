/*
 * Shows or hides a panel by moving it horizontally while the opacity of its effects follows. The
 * instant methods go through Put, the animated ones through Slide, and both end the slide in
 * progress first.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Slides a panel in from the side, and out.</summary>
public sealed class SideMenuAnimator : TweenAnimator
{
    public RectTransform RectTransform { get; set; } = null!;
    public BlobAnimationCurve BounceCurve { get; set; } = Motion.Overshoot;
    public CanvasGroup EffectsCanvasGroup { get; set; } = null!;
    public float DefaultPositionX { get; set; }
    public float HiddenPositionX { get; set; }
    public float ShowDuration { get; set; } = 0.25f;
    public float HideDuration { get; set; } = 0.12f;

    /// <summary>
    /// Doesn't activate the object, so after InstantHide it has to be activated separately;
    /// AnimateShow does that itself.
    /// </summary>
    public void InstantShow() => Put(DefaultPositionX, 1);

    public void InstantHide()
    {
        Put(HiddenPositionX, 0);
        Object.Active = false;
    }

    public void AnimateShow()
    {
        Object.Active = true;
        Slide(DefaultPositionX, 1, ShowDuration);
    }

    /// <summary>Slides the panel out. Its object stays active.</summary>
    public void AnimateHide() => Slide(HiddenPositionX, 0, HideDuration);

    void Put(float x, float alpha)
    {
        // A slide that went on running would overwrite the position and opacity set here.
        Stop();
        RectTransform.AnchoredPosition = RectTransform.AnchoredPosition with { X = x };
        EffectsCanvasGroup.Alpha = alpha;
    }

    void Slide(float x, float alpha, float duration) =>
        InitSequence()
            .Append(RectTransform.MoveXTo(x, duration).Eased(BounceCurve))
            .Join(EffectsCanvasGroup.FadeTo(alpha, duration));
}
