/*
 * Switches a card between waiting and being chosen. The sway comes from a separate, optional
 * animator, which PlayChosen stops and PlayRotationInfinite starts. Both methods also replace the
 * current sequence, so a chosen animation that still runs is cut off when the card goes back to
 * waiting.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Animates the card of a level: it sways while it waits, and is squashed amid sparks when the level is drawn.
/// </summary>
public sealed class LevelFrontItemAnimator : TweenAnimator
{
    public RectTransform ItemTransform { get; set; } = null!;
    public SimpleRotationCycleAnimator? BaseRotationAnimator { get; set; }
    public float StartRotation { get; set; } = -1;
    public float MaxRotation { get; set; } = 5;
    public float MinScale { get; set; } = 0.8f;
    public float ScaleDuration { get; set; } = 0.4f;
    public float EndRotationDuration { get; set; } = 2;
    public float StepDuration { get; set; } = 0.2f;
    public float StartDelay { get; set; } = 0.3f;
    public BlobAnimationCurve ScaleCurve { get; set; } = Motion.Bump;
    public BlobAnimationCurve RotationCurve { get; set; } = Motion.Overshoot;
    public ParticleGraphic SplashParticles { get; set; } = null!;

    public void PlayChosen()
    {
        BaseRotationAnimator?.Stop();
        SplashParticles.Object.Active = false;
        // With the default durations, the sparks start at 0.3 s, the squash and tilt last until
        // 0.7 s, and the slow turn to StartRotation ends at 2.7 s.
        InitSequence()
            .Append(StartDelay)
            .Append(Splash)
            .Append(ItemTransform.ScaleTo(MinScale, ScaleDuration).Eased(ScaleCurve))
            .Join(ItemTransform.TiltTo(MaxRotation, ScaleDuration).Eased(RotationCurve))
            .Append(ItemTransform.TiltTo(StartRotation, EndRotationDuration).Eased(Ease.Linear));
    }

    public void PlayRotationInfinite()
    {
        InitSequence().Append(StepDuration);
        // Starts at once, without waiting for the delay in the sequence.
        BaseRotationAnimator?.StartAnimation();
    }

    void Splash()
    {
        SplashParticles.Object.Active = true;
        SplashParticles.Play();
    }
}
