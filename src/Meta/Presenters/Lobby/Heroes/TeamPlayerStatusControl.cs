namespace Pexa.Meta.Presenters.Lobby;

public sealed class TeamPlayerStatusControl : BaseControl<ITeamPlayerStatusPresentationModel>
{
    /// <summary>
    /// Sorting orders of a plate: usually it lies below the tint of the kick mode, but above it while it is selected.
    /// </summary>
    const int UsualOrder = 1,
        SelectedOrder = 3;

    public SceneObject HostSign { get; set; } = null!;
    public SceneObject YouSign { get; set; } = null!;
    public LabelControl Nickname { get; set; } = null!;
    public Button Leave { get; set; } = null!;
    public Button Kick { get; set; } = null!;
    public Canvas Canvas { get; set; } = null!;

    [States(
        nameof(TeamPlayerMatchingStatusState.Default),
        nameof(TeamPlayerMatchingStatusState.Waiting),
        nameof(TeamPlayerMatchingStatusState.Ready)
    )]
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        HostSign.Active = Model.Host;
        YouSign.Active = Model.LocalPlayer;
        Leave.Object.Active = Model.LeaveButtonState;
        Kick.Object.Active = Model.KickButtonState;
        modelBindings.Add(Leave.Clicked.Merge(Kick.Clicked).Subscribe(_ => Model.ClickKickButton()));
        modelBindings.Add(Model.Status.Subscribe(ShowMember));
        modelBindings.Add(
            Model
                .OnKickStateChange.StartWith(false)
                .Subscribe(isSelected => Canvas.SortingOrder = isSelected ? SelectedOrder : UsualOrder)
        );
    }

    /// <summary>Runs whenever the team changes, since members may take another name.</summary>
    void ShowMember(TeamPlayerMatchingStatusState status)
    {
        Switcher.SwitchState(status.ToString());
        Nickname.SetBindingAndSetActive(Model.PlayerNameLabel);
    }
}
