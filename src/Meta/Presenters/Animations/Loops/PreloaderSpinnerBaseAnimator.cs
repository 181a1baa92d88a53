/*
 * Pulses a centre and turns three rings in one looped sequence. OnEnabled creates the sequence and
 * hands it to the virtual Loop, which a subclass extends by calling the base first and joining
 * more tweens.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Three rings that spin around a pulsing centre.</summary>
public class PreloaderSpinnerBaseAnimator : TweenAnimator
{
    public RectTransform Center { get; set; } = null!;
    public RectTransform Big { get; set; } = null!;
    public RectTransform Middle { get; set; } = null!;
    public RectTransform Small { get; set; } = null!;

    protected override void OnEnabled() => Loop(InitSequence().Looped());

    protected virtual void Loop(Sequence loop)
    {
        // The pulse takes 0.8 + 1 = 1.8 seconds, as long as the turn of Big, so both end together.
        Center.Scale = Vector3.One;
        loop.Join(new Sequence().Append(Center.ScaleTo(0.9f, 0.8f)).Append(Center.ScaleTo(1, 1)))
            .Join(Spin(Big, 1.8f))
            .Join(Spin(Middle, 0.8f))
            .Join(Spin(Small, 1.2f));
    }

    static ValueTween Spin(RectTransform ring, float duration)
    {
        // Starts each ring upright; a full turn ends where it began, which hides the restart.
        ring.Tilt(0);
        return ring.SpinTo(new Vector3(0, 0, 360), duration);
    }
}

/// <summary>The loading spinner, with a hero's shadow that pulses along with it.</summary>
public sealed class PreloaderCharacterShadowAnimation : PreloaderSpinnerBaseAnimator
{
    public CanvasGroup CharacterShadowAlpha { get; set; } = null!;

    protected override void Loop(Sequence loop)
    {
        base.Loop(loop);
        CharacterShadowAlpha.Alpha = 1;
        // Uses the same 0.8 and 1 seconds as the centre's pulse; change both together or they
        // drift apart.
        loop.Join(
            new Sequence().Append(CharacterShadowAlpha.FadeTo(0.4f, 0.8f)).Append(CharacterShadowAlpha.FadeTo(1, 1))
        );
    }
}
