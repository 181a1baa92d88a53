using Engine.UI;

namespace Pexa.Meta.Prompts;

/// <summary>While a screen moves a highlight of its own with the stick, the engine's focus rests. Otherwise both would move, and a
/// press would go to the wrong one. Likewise it leaves up and down of a pad's cross to the rail, while that steps through modules.</summary>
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
        var isResting = IsTaken(UiKeyCommand.LeftStickAxis);
        if (isResting && ui.Focus.Enabled)
            ui.Focus.Select(null);
        ui.Focus.Enabled = !isResting;
        ui.Focus.HearsCrossUpAndDown = !IsTaken(UiKeyCommand.ModuleUp);
    }

    bool IsTaken(UiKeyCommand key) => prompts.PromptButtons.Any(button => button.Key == key.ToString());
}
