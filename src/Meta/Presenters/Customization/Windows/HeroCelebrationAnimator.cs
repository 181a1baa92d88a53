/*
 * Opening sets the start pose, then plays one sequence: the fanfare, the flash fading out while
 * the headline shrinks into place, and last Burst with its own sound and particles. Closing only
 * fades Group to 0, so opening has to set its alpha back to 1.
 */
namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>
/// Opens a window with a flash and a fanfare. Then the headline lands like a stamp, and confetti flies.
/// </summary>
public sealed class HeroCelebrationAnimator : WindowAnimator
{
    const float FlashSeconds = 0.35f;
    const float StampSeconds = 0.3f;
    const float StampScale = 3;
    const float CloseSeconds = 0.12f;

    public CanvasGroup Group { get; set; } = null!;
    public CanvasGroup Flash { get; set; } = null!;
    public RectTransform Headline { get; set; } = null!;
    public ParticleGraphic[] Bursts { get; set; } = [];
    public Hash128 Fanfare { get; set; }
    public Hash128 BurstSound { get; set; }

    protected override Sequence OpenAnimation()
    {
        Group.Alpha = 1;
        Flash.Alpha = 1;
        Headline.Scale = new Vector3(StampScale);
        return InitSequence()
            .Append(() => PlaySound(Fanfare))
            .Append(Flash.FadeTo(0, FlashSeconds))
            .Join(Headline.ScaleTo(1, StampSeconds).Eased(Ease.OutBack))
            .Append(Burst)
            .Unscaled();
    }

    protected override Tween CloseAnimation() => InitSequence().Append(Group.FadeTo(0, CloseSeconds)).Unscaled();

    void Burst()
    {
        PlaySound(BurstSound);
        foreach (var burst in Bursts)
            burst.Play();
    }
}
