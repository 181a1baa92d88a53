/*
 * Runs two sequences side by side: AnimateIncome uses the one from InitSequence, and the burning
 * effect keeps its own in _hurryUpSequence, so new points do not cut it short. ShowHurryUpEffect
 * and HideHurryUpEffect both go through ChangePower, which moves the power of the frame together
 * with the strength and pace of CrownPulse. CrownPulse takes up the new values at the end of a
 * pulse. HurryUpUiAnimation passes Play and Stop on to these methods.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Animates the score in a match: it jumps when points come in, and burns while they count double. The two effects
/// run independently of each other.
/// </summary>
public sealed class CrownsCounterAnimator : TweenAnimator
{
    /// <summary>
    /// Holds the latest rise or fall of the power; ChangePower kills it before it builds the next.
    /// </summary>
    Sequence? _hurryUpSequence;

    public CanvasGroup Income { get; set; } = null!;
    public Label CurrentLabel { get; set; } = null!;
    public Label IncomeLabel { get; set; } = null!;
    public RectTransform IncomeBg { get; set; } = null!;
    public RectTransform CrownIcon { get; set; } = null!;
    public ScaleLoopAnimator CrownPulse { get; set; } = null!;
    public CanvasGroup HurryUpEffects { get; set; } = null!;
    public HurryUpFrameEffector HurryUpFrame { get; set; } = null!;
    public Graphic Background { get; set; } = null!;

    public float IncomeScaleDuration { get; set; } = 0.35f;
    public float IncomeHoldDuration { get; set; } = 0.6f;
    public float IncomeHideDuration { get; set; } = 0.25f;
    public float IncomeAccentScale { get; set; } = 1.7f;
    public float IncomeBgAccentScale { get; set; } = 1.45f;
    public float IncomeBgDefaultRotation { get; set; } = -25;
    /// <summary>
    /// The background swings by 35 degrees, from -25 to 10, and stays there until the next income
    /// sets it back.
    /// </summary>
    public float IncomeBgAccentRotation { get; set; } = 10;
    public float IncomeDefaultScale { get; set; } = 1;
    public float CurrentLabelAnimationDelay { get; set; } = 0.05f;
    public float CrownAnimationDelay { get; set; }
    public float CurrentLabelAccentScale { get; set; } = 1.3f;
    public float CurrentLabelAccentDuration { get; set; } = 0.35f;
    public Vector3 CrownIconBounceScale { get; set; } = new(1.25f, 1.5f, 1);
    public BlobAnimationCurve IncomeAccentCurve { get; set; } = Motion.Bump;
    public BlobAnimationCurve IncomeBgAccentCurve { get; set; } = Motion.Bump;
    public BlobAnimationCurve CurrentLabelAccentCurve { get; set; } = Motion.Bump;
    public BlobAnimationCurve CrownIconBounceCurve { get; set; } = Motion.Bump;
    public Color LabelDefaultColor { get; set; } = Color.White;
    /// <summary>
    /// Equal to LabelDefaultColor by default, so the label changes colour only once one of them is
    /// set.
    /// </summary>
    public Color LabelAccentColor { get; set; } = Color.White;

    public float HurryUpFadeDuration { get; set; } = 0.3f;
    public float HurryUpEffectPowerIncreaseDuration { get; set; } = 12;
    public float HurryUpEffectPowerDecreaseDuration { get; set; } = 0.8f;
    public float HurryUpCrownScaleMinPower { get; set; } = 1.1f;
    public float HurryUpCrownScaleMaxPower { get; set; } = 1.3f;
    /// <summary>
    /// A shorter loop is a faster pulse, so the value for full power is the smaller one.
    /// </summary>
    public float HurryUpCrownLoopDurationMinPower { get; set; } = 0.8f;
    public float HurryUpCrownLoopDurationMaxPower { get; set; } = 0.35f;
    public float BackgroundDefaultAlpha { get; set; } = 0.8f;
    public float BackgroundHurryUpAlpha { get; set; } = 1;

    /// <param name="onComplete">Not called if the next income interrupts this one.</param>
    public void AnimateIncome(Action? onComplete = null)
    {
        // Resets all that the sequence changes, since an interrupted run may have left it half
        // way.
        Income.Object.Active = true;
        Income.Alpha = 1;
        IncomeLabel.Rect.Scale = new Vector3(IncomeDefaultScale);
        IncomeBg.Scale = Vector3.One;
        IncomeBg.Tilt(IncomeBgDefaultRotation);
        CurrentLabel.Rect.Scale = Vector3.One;
        CurrentLabel.Color = LabelDefaultColor;
        CrownIcon.Scale = Vector3.One;

        // Times the bounce of the crown as well as the flash of the label. Inserted steps count
        // from the start of the sequence: with the defaults the label runs from 0.05 to 0.4
        // seconds, the crown from 0 to 0.35.
        var flash = CurrentLabelAccentDuration;
        InitSequence()
            .Append(IncomeLabel.Rect.ScaleTo(IncomeAccentScale, IncomeScaleDuration).Eased(IncomeAccentCurve))
            .Insert(0, IncomeBg.ScaleTo(IncomeBgAccentScale, IncomeScaleDuration).Eased(IncomeBgAccentCurve))
            .Insert(0, IncomeBg.TiltTo(IncomeBgAccentRotation, IncomeScaleDuration).Eased(Ease.InOutSine))
            .Insert(
                CurrentLabelAnimationDelay,
                CurrentLabel.ColorTo(LabelAccentColor, flash).Eased(CurrentLabelAccentCurve)
            )
            .Insert(
                CurrentLabelAnimationDelay,
                CurrentLabel.Rect.ScaleTo(CurrentLabelAccentScale, flash).Eased(CurrentLabelAccentCurve)
            )
            .Insert(CrownAnimationDelay, CrownIcon.ScaleTo(CrownIconBounceScale, flash).Eased(CrownIconBounceCurve))
            .Append(IncomeHoldDuration)
            .Append(Income.FadeTo(0, IncomeHideDuration))
            .OnComplete(() =>
            {
                onComplete?.Invoke();
                Income.Object.Active = false;
            });
    }

    public void ShowHurryUpEffect()
    {
        // Ends a pulse left from an earlier run before its settings are put back to the calm ones.
        CrownPulse.Stop(complete: true);
        HurryUpEffects.Object.Active = true;
        HurryUpFrame.PlayParticles();
        // ChangePower tweens from the present values, so these resets make each rise begin at the
        // calm end, even when a fall was under way.
        HurryUpFrame.EffectPowerNormalized = 0;
        HurryUpFrame.Enabled = true;
        CrownPulse.LoopDuration = HurryUpCrownLoopDurationMinPower;
        CrownPulse.TargetScaleMultiplier = HurryUpCrownScaleMinPower;

        // Over 12 seconds by default, the pulse grows from 1.1 to 1.3 and its loop shortens from
        // 0.8 to 0.35 seconds, while the effects and the background fade in within the first 0.3.
        ChangePower(1, HurryUpCrownScaleMaxPower, HurryUpCrownLoopDurationMaxPower, HurryUpEffectPowerIncreaseDuration)
            .Insert(0, HurryUpEffects.FadeTo(1, HurryUpFadeDuration))
            .Insert(0, Background.FadeTo(BackgroundHurryUpAlpha, HurryUpFadeDuration));
        // Starts after the settings are in place, because Animate copies them; later values reach
        // the crown pulse by pulse.
        CrownPulse.Animate();
    }

    public void HideHurryUpEffect(bool instantly)
    {
        if (instantly)
        {
            // Kills the power change first, so that none of its fades can overwrite the alpha set
            // next.
            _hurryUpSequence?.Kill();
            HurryUpEffects.Alpha = 0;
            HurryUpEffects.Object.Active = false;
            CrownPulse.Stop(complete: true);
            return;
        }

        // Lets the pulse under way finish, so the crown does not snap back while the rest fades.
        CrownPulse.StopOnLoopEnd();
        var fall = HurryUpEffectPowerDecreaseDuration;
        // Capped at the length of the fall, so the fades never start before 0. With 0.3 and 0.8
        // they start at 0.5 and end together with the fall, and the particles stop at 0.4.
        var fade = Math.Min(HurryUpFadeDuration, fall);
        ChangePower(0, HurryUpCrownScaleMinPower, HurryUpCrownLoopDurationMinPower, fall)
            .Insert(fall - fade, HurryUpEffects.FadeTo(0, fade))
            .Insert(fall - fade, Background.FadeTo(BackgroundDefaultAlpha, fade))
            .Insert(fall / 2, HurryUpFrame.StopParticles)
            .OnComplete(() => HurryUpEffects.Object.Active = false);
    }

    /// <summary>
    /// The income stays hidden until AnimateIncome activates it.
    /// </summary>
    protected override void OnEnabled() => Income.Object.Active = false;

    protected override void OnDisabled() => _hurryUpSequence?.Kill();

    /// <summary>
    /// Tweens three values at once from wherever they stand, so a fall that interrupts a rise goes
    /// on from the level reached. It returns the sequence for the caller to add its own fades,
    /// timed from the start.
    /// </summary>
    Sequence ChangePower(float power, float pulseScale, float pulseSeconds, float duration)
    {
        // Two sequences writing the same three values would fight, so the former one goes first.
        _hurryUpSequence?.Kill();
        _hurryUpSequence = GetNewSequence()
            .Append(
                Tween.To(
                    () => HurryUpFrame.EffectPowerNormalized,
                    value => HurryUpFrame.EffectPowerNormalized = value,
                    power,
                    duration
                )
            )
            .Join(
                Tween.To(
                    () => CrownPulse.TargetScaleMultiplier,
                    value => CrownPulse.TargetScaleMultiplier = value,
                    pulseScale,
                    duration
                )
            )
            .Join(
                Tween.To(
                    () => CrownPulse.LoopDuration,
                    value => CrownPulse.LoopDuration = value,
                    pulseSeconds,
                    duration
                )
            );
        return _hurryUpSequence;
    }
}

/// <summary>Plays the burning score for views that find an animation by name.</summary>
public sealed class HurryUpUiAnimation : BaseUiAnimation
{
    public CrownsCounterAnimator Animator { get; set; } = null!;

    public override void Play() => Animator.ShowHurryUpEffect();

    /// <summary>
    /// Fades out only while the animator reports that it is running; otherwise the effect
    /// disappears at once.
    /// </summary>
    public override void Stop() => Animator.HideHurryUpEffect(instantly: !Animator.IsRunning);
}
