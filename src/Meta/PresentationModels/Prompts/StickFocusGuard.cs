using Engine.UI;

namespace Pexa.Meta.Prompts;

/// <summary>
/// Switches the engine's own focus navigation off while a screen moves its selection with the stick. Otherwise both
/// would move, and a press could go to the wrong one. Likewise, while up and down of the gamepad's cross step through
/// the modules of the side menu, the focus ignores them.
/// </summary>
public sealed class StickFocusGuard(IPromptButtonsProvider prompts, UserInterface ui) : IInitializable, IDisposable
{
    IDisposable? _subscription;

    public void Initialize() => _subscription = prompts.PromptButtons.Counts.Subscribe(_ => Update());

    public void Dispose()
    {
        _subscription?.Dispose();
        ui.Focus.Enabled = true;
        ui.Focus.HearsCrossUpAndDown = true;
    }

    void Update()
    {
        var isStickTaken = IsTaken(UiKeyCommand.LeftStickAxis);
        if (isStickTaken && ui.Focus.Enabled)
            ui.Focus.Select(null);
        ui.Focus.Enabled = !isStickTaken;
        ui.Focus.HearsCrossUpAndDown = !IsTaken(UiKeyCommand.ModuleUp);
    }

    bool IsTaken(UiKeyCommand key) => prompts.PromptButtons.Any(button => button.Key == key.ToString());
}
