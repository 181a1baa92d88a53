namespace Pexa.Meta.Presenters.Hud;

public sealed class SpectatorControl : BaseControl<SpectatorPresentationModel>
{
    public ButtonControl Leave { get; set; } = null!;
    public Button Next { get; set; } = null!;
    public StateSwitcher Switcher { get; set; } = null!;
    public LabelControl Watched { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Leave.SetBindingAndSetActive(Model.LeaveButton);
        // The button's key is also that for jumping, which a player who has just been eliminated may still be
        // pressing.
        UserInterface.Of(Stage.Picture).PressGuard.OnAppeared();
        modelBindings.Add(Model.State.Subscribe(state => Switcher.SwitchState(state)));
        modelBindings.Add(Model.WatchedPlayer.Subscribe(Watched.SetBinding));
        modelBindings.Add(Next.Clicked.Subscribe(_ => Model.OnClickSwitchButton()));
    }
}
