/*
 * Joins the fight button, the team buttons and the search for a match. Each click on the fight
 * button, or a cancel in the search window, goes through PlayButtonClick, which listens to the
 * navigator and writes _isSearching. That flag and the team together give the fight button's
 * state, and the state opens or removes the search window. The flag alone blocks the rest of the
 * panel and keeps the device awake. Initialize must run before clicks have an effect.
 */
using Pexa.Meta.Models.Team;
using Pexa.Meta.Platform.Common;
using Pexa.Meta.Platform.Sharing;

namespace Pexa.Meta.PresentationModels;

public enum PlayGamePanelState
{
    SingleButton,
    NewTeam,
    ArcadeButton,
}

/// <summary>The corner of the lobby from which a match is started, alone or with a team.</summary>
public interface IPlayGamePresentationModel
{
    IModeButtonPresentationModel ModeButtonPresentationModel { get; }
    IFightButtonPresentationModel FightButtonPresentationModel { get; }

    /// <summary>True while only the fight button may be pressed.</summary>
    IObservable<bool> BlockUIOnMatchmaking { get; }
    IObservable<PlayGamePanelState> ButtonsState { get; }
    IObservable<IButtonModel> CreateTeamButton { get; }
    IObservable<IButtonModel> JoinButton { get; }

    /// <summary>The button that shows and shares the team's code. Null unless the player
    /// is the team's host and waits alone.</summary>
    IObservable<IButtonModel?> ShareButton { get; }
    IObservable<FightButtonState> ObserveFightButtonState { get; }
}

public sealed class PlayGamePresentationModel(
    IModeButtonPresentationModel modeButton,
    ITeamModel teamModel,
    IJoinCodeWindowProvider joinWindow,
    IReadOnlyStateContainer<Player> state,
    IMetaNavigator navigator,
    IDialogDataQueue<DialogData> dialogs,
    IDialogDataQueue<FullScreenPopupData> windows,
    IGenerateCodeDialogDataFactory codeDialogs,
    IShare share,
    IToastPublisher toasts,
    IBattleGameModeModel gameMode,
    IMediator mediator,
    IMatchmakingProvider matchmaking,
    ISleepBlocker sleep
) : IPlayGamePresentationModel, IInitializable, IDisposable
{
    readonly FightButtonPresentationModel _fightButton = new();
    readonly ReactiveProperty<bool> _isSearching = new();
    readonly CompositeDisposable _disposable = [];
    readonly SerialDisposable _search = new();
    readonly SerialDisposable _awake = new();
    /// <summary>
    /// Holds the action that removes the search window from its queue, or null if none was opened.
    /// </summary>
    readonly SerialDisposable _searchWindow = new();

    public IModeButtonPresentationModel ModeButtonPresentationModel => modeButton;
    public IFightButtonPresentationModel FightButtonPresentationModel => _fightButton;
    public IObservable<bool> BlockUIOnMatchmaking => _isSearching;
    public IObservable<FightButtonState> ObserveFightButtonState => _fightButton.State;
    public IObservable<PlayGamePanelState> ButtonsState =>
        gameMode.BattleGameMode.CombineLatest(teamModel.HasTeamObservable, PanelOf);

    public IObservable<IButtonModel> CreateTeamButton =>
        Button(
            LabelModel.Alias("create_team"),
            UiKeyCommand.Continue,
            () => dialogs.Enqueue(codeDialogs.CreateTeamDialog())
        );

    public IObservable<IButtonModel> JoinButton =>
        Button(LabelModel.Alias("join_team"), UiKeyCommand.OptionalButton1, joinWindow.Show);

    public IObservable<IButtonModel?> ShareButton =>
        teamModel
            .Team.Select(CodeToShare)
            .DistinctUntilChanged()
            .Select(
                IObservable<IButtonModel?> (code) =>
                    code == null
                        ? Observable.Return<IButtonModel?>(null)
                        : Button(LabelModel.Literal(code), UiKeyCommand.Empty, () => Share(code))
            )
            .Switch();

    public void Initialize()
    {
        // Repeated states are dropped, since each Cancel opens a window: a team update during a
        // search would otherwise enqueue another one.
        _disposable.Add(
            _isSearching.CombineLatest(teamModel.Team, FightStateOf).DistinctUntilChanged().Subscribe(SetState)
        );
        // Replacing the value disposes the old block, so the device may sleep again as soon as the
        // search ends.
        _disposable.Add(_isSearching.Subscribe(isSearching => _awake.Disposable = isSearching ? sleep.Block() : null));
        _disposable.Add(_fightButton.OnClick.Subscribe(_ => PlayButtonClick()));
    }

    /// <summary>Starts the search for a match, or stops the running one.</summary>
    public void PlayButtonClick()
    {
        // Drops the earlier subscription before the navigator is called, so that only the newest
        // click's results can write _isSearching.
        _search.Disposable = null;
        // The closing false still passes through and resets the flag; after it the subscription
        // ends.
        _search.Disposable = navigator
            .OnFightButtonClick()
            .TakeUntil(isSearching => !isSearching)
            .Subscribe(isSearching => _isSearching.Value = isSearching);
    }

    public void Dispose()
    {
        // Goes first, so that no late state can open a window or block sleep again. Disposing the
        // serial holders then removes an open window and lifts the block.
        _disposable.Dispose();
        _search.Dispose();
        _searchWindow.Dispose();
        _awake.Dispose();
        _isSearching.Dispose();
        _fightButton.Dispose();
    }

    void SetState(FightButtonState fightState)
    {
        _fightButton.SetState(fightState);
        _searchWindow.Disposable = fightState == FightButtonState.Cancel ? OpenSearchWindow() : null;
    }

    IDisposable OpenSearchWindow()
    {
        var window = new SearchWindowDialogData(mediator, matchmaking);
        // Cancelling takes the same path as a click on the fight button, so the navigator handles
        // both alike.
        window.OnCancelMatchmaking.Subscribe(_ => PlayButtonClick()).AddTo(window);
        windows.Enqueue(window);

        // The window may still wait behind another. Closing works only for a window that is shown, so it is dequeued.
        return Disposable.Create(() => windows.Dequeue(window));
    }

    /// <summary>
    /// The owner check comes first, and team! relies on it being false for a null team. A null
    /// result makes ShareButton emit null.
    /// </summary>
    string? CodeToShare(pexaDTO.BattleTeam? team) =>
        team.IsLocalPlayerOwner(state.State) && !team.IsTeamFull() && !team.HasTeammates() ? team!.TeamId : null;

    void Share(string code)
    {
        share.ShareText(code);
        toasts.Publish(new ToastModel(LabelModel.Alias("code_copied_toast")));
    }

    FightButtonState FightStateOf(bool isSearching, pexaDTO.BattleTeam? team)
    {
        // Without a team only the flag counts: searching gives Cancel, otherwise Play.
        if (!team.HasTeam())
            return isSearching ? FightButtonState.Cancel : FightButtonState.Play;
        if (!isSearching)
            return FightButtonState.Ready;

        // The search begins when the last member clicks, before the server knows that they are ready. Once a match is
        // found, the server sets all members to "not ready".
        var isLastToBeReady = team!.Members.All(member => member.Ready || member.Id == state.State.PlayerId);
        // In a team of two, a teammate who is not ready gives Unready, and a ready one gives
        // Cancel. When the server then resets both, IsLaunching keeps Cancel. IsLaunching is only
        // read here; a new state is worked out when the flag or the team changes.
        return isLastToBeReady || matchmaking.IsLaunching.Value ? FightButtonState.Cancel : FightButtonState.Unready;
    }

    /// <summary>
    /// The arcade comes first, whether or not there is a team. TeamMode without a team offers to
    /// create or join one; TeamMode with a team looks like solo play.
    /// </summary>
    static PlayGamePanelState PanelOf(BattleGameMode mode, bool hasTeam) =>
        mode switch
        {
            BattleGameMode.ArcadeMode => PlayGamePanelState.ArcadeButton,
            BattleGameMode.TeamMode when !hasTeam => PlayGamePanelState.NewTeam,
            _ => PlayGamePanelState.SingleButton,
        };

    /// <summary>Creates a button for each subscriber. It works while the subscription lasts.</summary>
    static IObservable<IButtonModel> Button(ILabelModel label, UiKeyCommand key, Action click) =>
        Observable.Create<IButtonModel>(observer =>
        {
            var button = new ButtonModel(label, key);
            observer.OnNext(button);
            // The click subscription is what the subscriber disposes. When ShareButton switches to
            // another code, the old button thus stops sharing the old one.
            return button.OnClick.Subscribe(_ => click());
        });
}
