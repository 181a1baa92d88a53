/*
 * Schedules the whole claim as one sequence whose steps sit at times counted from its start and
 * taken from the properties. AnimateClaim builds it, Begin sets the start state as its first step,
 * and Finish switches to the done state and raises OnFinish. The times don't depend on each other,
 * so a longer step doesn't push later ones back.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Animates the claim of a quest ticket: sparks, a glow, a puff, a squash and a flash, and then it shows as done.
/// </summary>
public sealed class QuestTicketClaimAnimator : TweenAnimator
{
    readonly ReactiveEvent<Unit> _onFinish = new();

    public CanvasGroup DoneGlowGroup { get; set; } = null!;
    public RectTransform BouncingRect { get; set; } = null!;
    public BlobAnimationCurve DoneGlowAlphaCurve { get; set; } = Motion.Bump;
    public BlobAnimationCurve BounceCurve { get; set; } = Motion.Bump;
    public BlobAnimationCurve LighteningCurve { get; set; } = Motion.Bump;
    public ParticleGraphic StarsParticleSystem { get; set; } = null!;
    public SceneObject PoofFXObject { get; set; } = null!;
    public StateSwitcher Switcher { get; set; } = null!;
    public string AvailableState { get; set; } = "Available";
    public string DoneState { get; set; } = "Done";
    public Graphic[] LighteningGraphicsForColor { get; set; } = [];
    public Graphic[] LighteningGraphicsForAlpha { get; set; } = [];
    public Color LighteningPeakColor { get; set; } = Color.White;
    public float SparksDuration { get; set; } = 1.01f;
    public float GlowStartTime { get; set; } = 1.01f;
    public float GlowDuration { get; set; } = 0.75f;
    public float PoofFXStartTime { get; set; } = 1.33f;
    public float BounceStartTime { get; set; } = 1.45f;
    public float LighteningStartTime { get; set; } = 1.45f;
    public float BounceDuration { get; set; } = 0.37f;
    public float LighteningDuration { get; set; } = 0.37f;
    public float BounceMinScale { get; set; } = 0.85f;
    public float DoneStateSwitchTime { get; set; } = 1.76f;
    public IObservable<Unit> OnFinish => _onFinish;

    /// <summary>
    /// With the defaults the sparks stop at 1.01 s, the glow runs from 1.01 to 1.76 s, and squash
    /// and flash from 1.45 to 1.82 s. The references must be set before the call, as they are read
    /// while the sequence is built.
    /// </summary>
    public void AnimateClaim()
    {
        var claim = InitSequence(true)
            .Append(Begin)
            .Insert(SparksDuration, StarsParticleSystem.StopEmitting)
            .Insert(GlowStartTime, DoneGlowGroup.FadeTo(1, GlowDuration).Eased(DoneGlowAlphaCurve))
            .Insert(GlowStartTime + GlowDuration, () => DoneGlowGroup.Object.Active = false)
            .Insert(PoofFXStartTime, () => PoofFXObject.Active = true)
            .Insert(BounceStartTime, BouncingRect.ScaleTo(BounceMinScale, BounceDuration).Eased(BounceCurve))
            .Insert(DoneStateSwitchTime, Finish);
        foreach (var graphic in LighteningGraphicsForColor)
            claim.Insert(
                LighteningStartTime,
                graphic.ColorTo(LighteningPeakColor, LighteningDuration).Eased(LighteningCurve)
            );
        foreach (var graphic in LighteningGraphicsForAlpha)
        {
            // Done at once and not in Begin, so the graphic is invisible from the call on and its
            // fade starts from zero.
            graphic.Color = graphic.Color.WithAlpha(0);
            claim.Insert(LighteningStartTime, graphic.FadeTo(1, LighteningDuration).Eased(LighteningCurve));
        }
    }

    void Begin()
    {
        if (AvailableState != "")
            Switcher.SwitchState(AvailableState);
        StarsParticleSystem.Play();
        BouncingRect.Scale = Vector3.One;
        // A finished claim has switched the glow off, so a replay must switch it on again, with
        // alpha 0 to keep it unseen until GlowStartTime.
        DoneGlowGroup.Alpha = 0;
        DoneGlowGroup.Object.Active = true;
    }

    void Finish()
    {
        if (DoneState != "")
            Switcher.SwitchState(DoneState);
        // Raised after the switch, so listeners find the done state. With the defaults squash and
        // flash still run for another 0.06 s.
        _onFinish.Raise(Unit.Default);
    }
}
