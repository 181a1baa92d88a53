/*
 * Plays a speech bubble either as a whole, through AnimateBubble, or in halves, through Show and
 * Hide. Appear begins a new sequence, while Vanish adds to the one it is given, so AnimateBubble
 * can put the moves of the icon between them.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>A speech bubble that tilts into view, lets its picture wiggle and bounce, and tilts away.</summary>
public sealed class BubbleEmoteAnimator : TweenAnimator
{
    public RectTransform RootRotate { get; set; } = null!;
    public RectTransform IconEmoteScale { get; set; } = null!;
    public RectTransform IconEmoteRotate { get; set; } = null!;
    public CanvasGroup RootFade { get; set; } = null!;

    public void Animate(bool loop) => AnimateBubble(loop);

    public void AnimateBubble(bool loop)
    {
        IconEmoteScale.Scale = Vector3.Zero;
        IconEmoteRotate.Tilt(-8);
        var bubble = Appear()
            .Join(IconEmoteScale.ScaleTo(1.3f, 0.4f).Eased(Ease.InQuad))
            .Append(IconEmoteScale.ScaleTo(1, 0.1f));
        // The last swing returns to -8, the tilt set above, so a repeated round begins without a
        // jump.
        foreach (var angle in (float[])[15, -30, -8])
            bubble.Append(IconEmoteRotate.TiltTo(angle, 0.2f).Eased(Ease.InOutQuad));
        for (var i = 0; i < 2; i++)
            bubble
                .Append(IconEmoteScale.ScaleTo(new Vector3(0.8f, 1.2f, 1), 0.2f).Eased(Ease.InOutQuad))
                .Append(IconEmoteScale.ScaleTo(1, 0.2f).Eased(Ease.InOutQuad));
        // The bubble is gone after 2.5 seconds, and the pause of 2 makes a round of 4.5. Without
        // loop the sequence still includes that pause.
        Vanish(bubble.Append(0.2f)).Append(2).Looped(loop ? -1 : 1);
    }

    public void Show() => Appear();

    public void Hide() => Vanish(InitSequence());

    Sequence Appear()
    {
        RootRotate.Tilt(4);
        RootFade.Alpha = 0;
        return InitSequence().Append(RootRotate.TiltTo(-8, 0.4f).Eased(Ease.OutBack)).Join(RootFade.FadeTo(1, 0.2f));
    }

    /// <summary>
    /// Sets no start values, so Hide begins from the tilt and alpha that the bubble has at that
    /// time.
    /// </summary>
    Sequence Vanish(Sequence sequence) =>
        sequence.Append(RootRotate.TiltTo(-15, 0.4f).Eased(Ease.OutBack)).Join(RootFade.FadeTo(0, 0.2f));
}
