/*
 * Shows the selected mode on a button, or a lock while the button isn't enabled. Clicks reach the
 * model in both cases, so it is the model that decides what a click on a locked button does.
 */
namespace Pexa.Meta.Presenters.Lobby;

public sealed class ModeButtonControl : BaseControl<IModeButtonPresentationModel>
{
    public const string LOCKED_MODE = "Locked";

    public Button Button { get; set; } = null!;
    public LabelControl Title { get; set; } = null!;

    [States(
        LOCKED_MODE,
        nameof(BattleGameMode.SoloMode),
        nameof(BattleGameMode.TeamMode),
        nameof(BattleGameMode.ArcadeMode)
    )]
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Gives nothing until both streams have sent a value, then reacts to either. Disabling
        // turns "SoloMode" into "Locked", and enabling brings "SoloMode" back without a new mode
        // being sent.
        var states = Model.IsEnabledObservable.CombineLatest(
            Model.State,
            (isEnabled, mode) => isEnabled ? mode.ToString() : LOCKED_MODE
        );
        modelBindings.Add(states.Subscribe(Switcher.SwitchState));
        modelBindings.Add(Model.Label.Subscribe(Title.SetBinding));
        modelBindings.Add(Button.Clicked.Subscribe(_ => Model.Click()));
    }
}
