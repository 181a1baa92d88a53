/*
 * Turns a boolean into one of two named states, Enable or Disable, and has the assigned switcher
 * apply it.
 */
namespace Pexa.Meta.Presenters.Animations;

public interface ITintAnimator
{
    void SetState(bool state);
}

public sealed class TintAnimator : SceneBehaviour, ITintAnimator
{
    public const string ENABLE = "Enable",
        DISABLE = "Disable";

    [States(ENABLE, DISABLE)]
    public StateSwitcher Switcher { get; set; } = null!;

    public void SetState(bool state) => Switcher.SwitchState(state ? ENABLE : DISABLE);
}
