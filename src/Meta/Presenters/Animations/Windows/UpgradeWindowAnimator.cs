/*
 * Shows either the preview or the rewards, and keeps the switcher's state in step with the visible
 * group. It starts with the preview; Click goes through a sequence, so the rewards appear from the
 * next frame on, unless it is stopped before.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Switches from the preview of an upgrade to what the upgrade has brought.</summary>
public sealed class UpgradeWindowAnimator : TweenAnimator
{
    public const string PREVIEW_STATE = "Preview",
        MainState = "Main";

    public SceneObject GroupPreview { get; set; } = null!;
    public SceneObject GroupRewards { get; set; } = null!;

    [States(PREVIEW_STATE, MainState)]
    public StateSwitcher Switcher { get; set; } = null!;

    public void Click() => InitSequence().Append(() => Show(rewards: true));

    protected override void OnAwake() => Show(rewards: false);

    void Show(bool rewards)
    {
        GroupPreview.Active = !rewards;
        GroupRewards.Active = rewards;
        Switcher.SwitchState(rewards ? MainState : PREVIEW_STATE);
    }
}
