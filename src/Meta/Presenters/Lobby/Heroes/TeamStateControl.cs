/*
 * Binds the leave button and its prompt to the kick model and, for the host, follows the team's
 * state into and out of kick mode. ShowKickMode changes the looks, while OnStateChange blocks the
 * rest of the screen and swaps the model's buttons. SetDependency has to run before the first kick
 * state, since BlockTheRest needs the queue.
 */
using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Lobby;

/// <summary>
/// The button for leaving the team, and the kick mode of the host, which is for pads.
/// </summary>
public sealed class TeamStateControl : BaseControl<IGamepadKickModel>
{
    const string BlockReason = "Host in kick mode.";

    /// <summary>
    /// Assigning a new value disposes the previous one, so this control holds at most one block;
    /// null lifts it.
    /// </summary>
    readonly SerialDisposable _block = new();
    IUIBlockerDataQueue _blocker = null!;

    public Button LeaveTeam { get; set; } = null!;
    public PexaTextWrapper Title { get; set; } = null!;
    public PromptButton Prompt { get; set; } = null!;
    public TintAnimator Tint { get; set; } = null!;

    public void SetDependency(IUIBlockerDataQueue blocker) => _blocker = blocker;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        LeaveTeam.Object.Active = true;
        modelBindings.Add(LeaveTeam.Clicked.Subscribe(_ => Model.ClickLeave()));
        modelBindings.Add(Model.ObserveKickMode.StartWith(false).Subscribe(ShowKickMode));
        modelBindings.Add(Model.ObserveTeamDisbanded.Subscribe(_ => LeaveTeam.Object.Active = false));
        // Lifts the block if the binding ends during kick mode. The field itself isn't disposed,
        // since it would then dispose later blocks at once.
        modelBindings.Add(Disposable.Create(() => _block.Disposable = null));
        if (Model.IsHost)
            modelBindings.Add(Model.ObserveState.StartWith(HostTeamStateType.Team).Subscribe(OnStateChange));
    }

    void ShowKickMode(bool isOn)
    {
        Tint.SetState(isOn);
        Title.SetAlias(isOn ? "cancel" : "leave_team");
        Prompt.SetAliasAndRegisterButton(isOn ? UiKeyCommand.Back : UiKeyCommand.OptionalButton3);
    }

    void OnStateChange(HostTeamStateType state)
    {
        _block.Disposable = state == HostTeamStateType.Kick ? BlockTheRest() : null;
        // Both old buttons go before a new one is created. States other than Kick and Team get
        // neither.
        Model.DisposeKickMode();
        Model.DisposeKickPlayer();
        if (state == HostTeamStateType.Kick)
            Model.CreateKickApplyButton(Object);
        else if (state == HostTeamStateType.Team)
            Model.CreateKickModeButton(Object);
    }

    IDisposable BlockTheRest()
    {
        var block = new UIBlockerBuilder().BlockAll().AddToUnblocked([Object, LeaveTeam.Object]).Build(BlockReason);
        _blocker.Enqueue(block, UIBlockQueuePriority.Default);
        return Disposable.Create(() => _blocker.Dequeue(block));
    }
}
