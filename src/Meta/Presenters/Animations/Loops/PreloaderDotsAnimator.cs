/*
 * Builds one looping sequence in which three dots grow one by one and then shrink together. It is
 * built once in OnStart, so a later change of a duration does not reach it. With the defaults a
 * round lasts 3 × (1 + 1) + 1 = 7 seconds.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Three dots that pop up one after the other and vanish together.</summary>
public sealed class PreloaderDotsAnimator : TweenAnimator
{
    public RectTransform Dot1 { get; set; } = null!;
    public RectTransform Dot2 { get; set; } = null!;
    public RectTransform Dot3 { get; set; } = null!;
    public float AppearDuration { get; set; } = 1;
    public float DisappearDuration { get; set; } = 1;
    public float DelayBetweenDots { get; set; } = 1;

    protected override void OnStart()
    {
        RectTransform[] dots = [Dot1, Dot2, Dot3];
        var loop = InitSequence().Looped();
        foreach (var dot in dots)
        {
            dot.Scale = Vector3.Zero;
            loop.Append(dot.ScaleTo(1, AppearDuration).Eased(Ease.OutElastic)).Append(DelayBetweenDots);
        }
        // An empty step gives the joins below a common start after the last pause; without it they
        // would run alongside that pause.
        loop.Append(0f);
        foreach (var dot in dots)
            loop.Join(dot.ScaleTo(0, DisappearDuration).Eased(Ease.InBack));
    }
}
