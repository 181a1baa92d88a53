/*
 * Crossfades two cards, each through a fade animator with a sequence of its own.
 */
namespace Pexa.Meta.Presenters.Animations;

public sealed class HeroStatisticCardPickupFadeAnimator : TweenAnimator
{
    public CanvasGroup Group { get; set; } = null!;
    public float AnimationDuration { get; set; } = 0.3f;

    public void Appearance() => Fade(0, 1);

    public void Disappearance() => Fade(1, 0);

    void Fade(float from, float to)
    {
        InitSequence(true).Append(Group.FadeTo(to, AnimationDuration));
        // Has to follow InitSequence, which completes a running fade and would overwrite this
        // start value. The new fade plays only from the next frame, so it begins here.
        Group.Alpha = from;
    }
}

/// <summary>One card fades out while the other fades in.</summary>
public sealed class HeroStatisticCardPickupChangeAnimator : SceneBehaviour
{
    public HeroStatisticCardPickupFadeAnimator MainCardAnimator { get; set; } = null!;
    public HeroStatisticCardPickupFadeAnimator SecondaryCardAnimator { get; set; } = null!;

    public void ShowChangeAnimation()
    {
        SecondaryCardAnimator.Disappearance();
        MainCardAnimator.Appearance();
    }
}
