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

    /// <summary>While it says true, nothing but the fight button may be pressed.</summary>
    IObservable<bool> BlockUIOnMatchmaking { get; }
    IObservable<PlayGamePanelState> ButtonsState { get; }
    IObservable<IButtonModel> CreateTeamButton { get; }
    IObservable<IButtonModel> JoinButton { get; }

    /// <summary>Shows the team's code while the host waits alone; otherwise none.</summary>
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
    readonly SerialDisposable _search = new(),
        _awake = new(),
        _searchWindow = new();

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
        _disposable.Add(
            _isSearching.CombineLatest(teamModel.Team, FightStateOf).DistinctUntilChanged().Subscribe(SetState)
        );
        _disposable.Add(_isSearching.Subscribe(isSearching => _awake.Disposable = isSearching ? sleep.Block() : null));
        _disposable.Add(_fightButton.OnClick.Subscribe(_ => PlayButtonClick()));
    }

    /// <summary>Starts the search, or stops the one that runs.</summary>
    public void PlayButtonClick()
    {
        _search.Disposable = null;
        _search.Disposable = navigator
            .OnFightButtonClick()
            .TakeUntil(isSearching => !isSearching)
            .Subscribe(isSearching => _isSearching.Value = isSearching);
    }

    public void Dispose()
    {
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
        window.OnCancelMatchmaking.Subscribe(_ => PlayButtonClick()).AddTo(window);
        windows.Enqueue(window);

        // Closing reaches only a window that is shown, and this one may still wait behind another.
        return Disposable.Create(() => windows.Dequeue(window));
    }

    string? CodeToShare(pexaDTO.BattleTeam? team) =>
        team.IsLocalPlayerOwner(state.State) && !team.IsTeamFull() && !team.HasTeammates() ? team!.TeamId : null;

    void Share(string code)
    {
        share.ShareText(code);
        toasts.Publish(new ToastModel(LabelModel.Alias("code_copied_toast")));
    }

    FightButtonState FightStateOf(bool isSearching, pexaDTO.BattleTeam? team)
    {
        if (!team.HasTeam())
            return isSearching ? FightButtonState.Cancel : FightButtonState.Play;
        if (!isSearching)
            return FightButtonState.Ready;

        // The search begins with the click of the last one to be ready, before the server has heard of it. Once their
        // match is found, the server withdraws all members' readiness.
        var isLastToBeReady = team!.Members.All(member => member.Ready || member.Id == state.State.PlayerId);
        return isLastToBeReady || matchmaking.IsLaunching.Value ? FightButtonState.Cancel : FightButtonState.Unready;
    }

    static PlayGamePanelState PanelOf(BattleGameMode mode, bool hasTeam) =>
        mode switch
        {
            BattleGameMode.ArcadeMode => PlayGamePanelState.ArcadeButton,
            BattleGameMode.TeamMode when !hasTeam => PlayGamePanelState.NewTeam,
            _ => PlayGamePanelState.SingleButton,
        };

    /// <summary>A button for each subscriber, which works for as long as he stays.</summary>
    static IObservable<IButtonModel> Button(ILabelModel label, UiKeyCommand key, Action click) =>
        Observable.Create<IButtonModel>(observer =>
        {
            var button = new ButtonModel(label, key);
            observer.OnNext(button);
            return button.OnClick.Subscribe(_ => click());
        });
}
