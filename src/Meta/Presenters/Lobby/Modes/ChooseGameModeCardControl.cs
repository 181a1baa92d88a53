/*
 * Plays a mode card's rise and fall when its model reports a selection, and switches the key
 * prompts along with it. The control never selects itself: clicks on Face are handled by the popup
 * that owns the card, and the answer comes back through OnSelect and OnDeselect.
 */
namespace Pexa.Meta.Presenters.Lobby;

/// <summary>Card of a game mode. The selected card rises, and only its keys work.</summary>
public sealed class ChooseGameModeCardControl : BaseControl<IChooseGameModeCardPresentationModel>
{
    public Button Face { get; set; } = null!;
    public PexaTooltipTrigger Info { get; set; } = null!;
    public ChooseGameModeCardAnimator ChooseGameModeCardAnimator { get; set; } = null!;
    public PromptButtonsSwitcher PromptButtonsSwitcher { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Has to come before the subscriptions: a stream that sends a value at once would start an
        // animation, and the setup would then run over it.
        ChooseGameModeCardAnimator.InitialSetup();
        modelBindings.Add(
            Model.OnSelect.Subscribe(whenRisen =>
            {
                PromptButtonsSwitcher.Switch(true);
                ChooseGameModeCardAnimator.Active(whenRisen);
            })
        );
        modelBindings.Add(
            Model.OnDeselect.Subscribe(_ =>
            {
                ChooseGameModeCardAnimator.Inactive();
                PromptButtonsSwitcher.Switch(false);
            })
        );
    }
}
