using Engine.UI;

namespace Pexa.Meta.Prompts;

/// <summary>While a screen moves a highlight of its own with the stick, the engine's focus rests. Otherwise both would move, and a
/// press would go to the wrong one.</summary>
public sealed class StickFocusGuard(IPromptButtonsProvider prompts, UserInterface ui) : IInitializable, IDisposable
{
    IDisposable? _subscription;

    bool IsStickTaken => prompts.PromptButtons.Any(button => button.Key == nameof(UiKeyCommand.LeftStickAxis));

    public void Initialize() =>
        _subscription = prompts
            .PromptButtons.Counts.Select(_ => IsStickTaken)
            .DistinctUntilChanged()
            .Subscribe(SetResting);

    public void Dispose()
    {
        _subscription?.Dispose();
        SetResting(false);
    }

    void SetResting(bool isResting)
    {
        ui.Focus.Enabled = !isResting;
        if (isResting)
            ui.Focus.Select(null);
    }
}
