/*
 * Runs the gamepad flow for leaving a team and kicking a member, with _selected as its state: it
 * is null except in kick mode. The prompt buttons enter that mode and kick the selected candidate,
 * while device and fight button changes feed the same state event. Kicking and leaving go through
 * the navigator, whose callbacks end the kick mode or announce that the team is gone.
 */
using Engine.Scenes;
using Pexa.Meta.Models.Team;

namespace Pexa.Meta.PresentationModels;

public enum HostTeamStateType
{
    SearchOrReady,
    Kick,
    Team,
}

/// <summary>
/// Lets gamepad players leave the team and, as its host, select a member and remove them. With a pointer, the buttons
/// above the members do that.
/// </summary>
public interface IGamepadKickModel
{
    IObservable<HostTeamStateType> ObserveState { get; }
    IObservable<bool> ObserveKickMode { get; }
    IObservable<Unit> ObserveTeamDisbanded { get; }
    bool IsHost { get; }

    void CreateKickModeButton(SceneObject blocker);
    void CreateKickApplyButton(SceneObject blocker);
    void DisposeKickMode();
    void DisposeKickPlayer();

    /// <summary>Leaves the kick mode if it is active, otherwise the team.</summary>
    void ClickLeave();
}

/// <summary>
/// The id is what the kick is sent with, and the status is the label that shows the selection, so
/// both must belong to the same member.
/// </summary>
public readonly record struct KickCandidate(long PlayerId, ITeamPlayerStatusPresentationModel Status);

public sealed class GamepadKickModel : IGamepadKickModel, IDisposable
{
    /// <summary>
    /// These events store no value: a subscriber gets only what is raised after it has subscribed.
    /// </summary>
    readonly ReactiveEvent<HostTeamStateType> _state = new();
    readonly ReactiveEvent<bool> _kickEvent = new();
    readonly ReactiveEvent<Unit> _teamDisbanded = new();
    /// <summary>
    /// Assigning a button disposes the one before it, so at most one of each kind exists; assigning
    /// null just removes it.
    /// </summary>
    readonly SerialDisposable _kickModeButton = new(),
        _applyButton = new();
    readonly CompositeDisposable _disposable;
    readonly ITeamModel _teamModel;
    readonly IReadOnlyStateContainer<Player> _player;
    readonly IMetaNavigator _navigator;
    readonly IVirtualPromptButtonFactory _buttons;
    readonly IReadOnlyList<KickCandidate> _candidates;
    KickCandidate? _selected;

    public GamepadKickModel(
        ITeamModel teamModel,
        IReadOnlyStateContainer<Player> player,
        IMetaNavigator navigator,
        IInputDeviceDetector devices,
        IPlayGamePresentationModel playGame,
        IVirtualPromptButtonFactory buttons,
        IReadOnlyList<KickCandidate> candidates,
        bool isHost
    )
    {
        _teamModel = teamModel;
        _player = player;
        _navigator = navigator;
        _buttons = buttons;
        _candidates = candidates;
        IsHost = isHost;
        // The two button holders are in the list so that Dispose removes their buttons too. A
        // button assigned after that is disposed at once.
        _disposable =
        [
            _kickModeButton,
            _applyButton,
            devices.CurrentDeviceType.Subscribe(OnDeviceChange),
            playGame.ObserveFightButtonState.Subscribe(OnFightStateChange),
        ];
    }

    public IObservable<HostTeamStateType> ObserveState => _state;
    public IObservable<bool> ObserveKickMode => _kickEvent;
    public IObservable<Unit> ObserveTeamDisbanded => _teamDisbanded;
    public bool IsHost { get; }

    public void CreateKickModeButton(SceneObject blocker) =>
        _kickModeButton.Disposable = CreateButton(UiKeyCommand.OptionalButton1, "kick_button", blocker, EnterKickMode);

    public void CreateKickApplyButton(SceneObject blocker) =>
        _applyButton.Disposable = CreateButton(UiKeyCommand.Continue, "kick_selected", blocker, KickSelected);

    public void DisposeKickMode() => _kickModeButton.Disposable = null;

    public void DisposeKickPlayer() => _applyButton.Disposable = null;

    public void ClickLeave()
    {
        if (_selected != null)
            LeaveKickMode();
        else
            _navigator.LeaveTeam(OnLeaveAnswered, soloMode: true);
    }

    public void Dispose() => _disposable.Dispose();

    IDisposable CreateButton(UiKeyCommand key, string hintAlias, SceneObject blocker, Action click)
    {
        var hint = new BottomPanelHintInfo(hintAlias, ShowBottomPanelHintType.OnlyGamepad);
        return _buttons.Create(key, false, blocker, hint, ClickSoundType.Common).OnClick().Subscribe(_ => click());
    }

    void OnDeviceChange(InputDeviceType device)
    {
        // Without a gamepad the prompts can't be used, so the kick mode ends. A change to another
        // gamepad type during the mode matches neither branch and keeps the selection.
        if (_selected != null && !device.IsGamepad())
            LeaveKickMode();
        else if (_selected == null)
            _state.Raise(HostTeamStateType.Team);
    }

    void OnFightStateChange(FightButtonState state) =>
        _state.Raise(
            state is FightButtonState.Play or FightButtonState.Ready
                ? HostTeamStateType.Team
                : HostTeamStateType.SearchOrReady
        );

    void OnLeaveAnswered(bool hasLeft)
    {
        // After a refusal the buttons stay, and the player can go on as before.
        if (!hasLeft)
            return;
        _teamDisbanded.Raise();
        DisposeKickMode();
        DisposeKickPlayer();
    }

    void EnterKickMode()
    {
        // A second press must not restart the mode, and a local player who is ready can't enter
        // it.
        if (_selected != null || _teamModel.Team.Value.IsLocalPlayerReadyState(_player.State))
            return;
        // The first candidate is taken, so the list must not be empty by the time the button is
        // clicked.
        _selected = _candidates[0];
        _candidates[0].Status.SelectedToKick(true);
        _state.Raise(HostTeamStateType.Kick);
        _kickEvent.Raise(true);
    }

    void KickSelected()
    {
        // The callback ignores its answer, so the kick mode ends whether the kick was confirmed or
        // refused. Without a selection the click does nothing.
        if (_selected is { } candidate)
            _navigator.KickTeammate(candidate.PlayerId, _ => LeaveKickMode());
    }

    void LeaveKickMode()
    {
        // The mark is taken off through _selected, so this has to happen before the field is
        // cleared.
        _selected?.Status.SelectedToKick(false);
        _selected = null;
        _state.Raise(HostTeamStateType.Team);
        _kickEvent.Raise(false);
    }
}
