using Pexa.Client.Input;
using Pexa.Client.UI;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.GameFlow;
using Pexa.Common.InterRoundScene;
using Pexa.Common.Network;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Infrastructure;
using Pexa.Platform;
using Quorl;

namespace Pexa.Meta.PresentationModels;

/// <summary>Creates the models of the HUD's widgets whenever these are to be shown. It learns about the
/// match only through the event receivers.</summary>
public sealed partial class CoreUIPresentationModel(
    GamePlayUIStatesConfig statesConfig,
    CoreLeaderboardConfig leaderboardConfig,
    IGameFlowEventReceiver flow,
    IGameModeUIEventReceiver gameMode,
    IGameScoreUIEventReceiver score,
    ILeaderboardEventReceiver leaderboard,
    IRoundResultUIEventReceiver roundResult,
    IPlayerDeathEventReceiver death,
    ICustomizationWheelEventReceiver wheel,
    INetworkStatusEventReceiver networkStatus,
    IUIClickEventReceiver clicks,
    ICoreSceneNavigator navigator,
    ILeaveMatchPopupProvider leaveMatchPopup,
    IPreloaderProvider preloader,
    IModuleSwitcher modules,
    IInputDeviceDetector devices,
    PexaInputControls controls,
    IUIBlockerDataQueue blocks,
    PlayerPrefsBase playerPrefs,
    IAppSettings<MatchmakingSettings> matchmakingSettings,
    ICharacterRenderer characterRenderer,
    IFactory<DeathScreenModel> deathScreens,
    IMediator mediator
) : ICoreUIPresentationModel, IInitializable, IDisposable
{
    const int CountedSeconds = 3;

    /// <summary>Seconds before the end of a round in which its clock ticks.</summary>
    const int TickedSeconds = 5;
    const string CurtainBlockReason = "Curtain between rounds";
    const string MatchClosed = "MatchClosed";

    readonly HudStateMachine _states = new(statesConfig);
    readonly CompositeDisposable _disposable = [];
    readonly SerialDisposable _curtainBlock = new();
    CoreControlsManager _coreControlsManager = null!;
    IObservable<ICoreLeaderboardPanelPresentationModel?>? _leaderboard;
    bool _isLeaderboardShown;

    public IReadOnlyReactiveProperty<GameFlowUiState> State => _states.State;
    public IButtonModel SettingsButton { get; } = new ButtonModel(UiKeyCommand.Options);
    public IButtonModel LeaveLostMatchButton { get; } = new ButtonModel();
    public IReadOnlyReactiveProperty<IModule?> CurrentModule => modules.CurrentModule;

    public IObservable<IGameModeDescriptionPresentationModel> GameModeDescription =>
        gameMode.Rules().Select(_ => new GameModeDescriptionPresentationModel(gameMode));

    public IObservable<IProgressLabelPresentationModel?> SearchingLabel =>
        Observable.Defer(() =>
        {
            var label = new ProgressLabelPresentationModel(0, 0);
            var counted = flow.Models()
                .Select(model => (model.ReadyPlayers, model.TotalPlayers))
                .StartWith((0, 0))
                .DistinctUntilChanged()
                .Select(players =>
                {
                    var (ready, total) = players;
                    label.UpdateValues(ready, total);
                    return label;
                });
            return While<IProgressLabelPresentationModel>(GameFlowUiState.Prepare, () => counted);
        });

    public IObservable<int> Countdown =>
        flow.Models()
            .Select(SecondsToStart)
            .StartWith(0)
            .DistinctUntilChanged()
            .Skip(1)
            .Where(seconds => seconds <= CountedSeconds);

    public IObservable<int> LastSeconds =>
        flow.Models().Select(SecondsToEnd).DistinctUntilChanged().Where(seconds => seconds is > 0 and <= TickedSeconds);

    public IObservable<IRoundResultPresentationModel?> RoundResult =>
        State.Select(state =>
        {
            var isLastRound = flow.GameFlowModel.ResultModel.LastRound;
            Log.Info($"state is {state} is last round {isLastRound}");
            if (state == GameFlowUiState.ShowQualificationScene && isLastRound)
                navigator.ShowWinnerPopup();
            return state == GameFlowUiState.ShowRoundResult
                ? new RoundResultPresentationModel(roundResult, flow, statesConfig)
                : null;
        });

    public IObservable<IRoundResultLabelPresentationModel?> ShortRoundResult =>
        State.Select(state =>
            state == GameFlowUiState.ShortRoundResult
                ? new RoundResultLabelPresentationModel(
                    flow.GameFlowModel is { ResultModel.IsPlayerPassed: true, State: GameFlowState.Play },
                    flow.GameFlowModel.ResultModel.IsPlayerPassed
                )
                : null
        );

    public IObservable<SpectatorPresentationModel?> Spectator =>
        While(
            GameFlowUiState.Spectator,
            () =>
                Observable.Create<SpectatorPresentationModel>(observer =>
                {
                    var spectator = new SpectatorPresentationModel(flow, score, devices, clicks);
                    observer.OnNext(spectator);
                    return spectator.OnClickLeave.Subscribe(_ => OnClickContinueButton());
                })
        );

    public IObservable<ICoreLeaderboardPanelPresentationModel?> Leaderboard =>
        _leaderboard ??= State.Select(LeaderboardIn).Switch().Reuse(withBehavior: true);

    public IObservable<IDeathScreenModel?> DeathScreen =>
        Observable.Using(
            deathScreens.Create,
            screen => death.State.Where(IsKnown).CombineLatest(State, (cause, state) => Fill(screen, cause, state))
        );

    public IObservable<Unit> ShowTransitionScreen =>
        Phases.Pairwise().Where(phases => phases.Old == InterRoundSceneState.Phase.None).AsSignal();

    /// <summary>Emits when the scene between two rounds begins to play, and when it ends,
    /// since it may end without having played.</summary>
    public IObservable<Unit> HideTransitionScreen =>
        Phases.Where(phase => phase is InterRoundSceneState.Phase.Play or InterRoundSceneState.Phase.None).AsSignal();

    public IObservable<INetworkStatusPresentationModel> NetworkStatus =>
        Observable.Return(new NetworkStatusPresentationModel(networkStatus, matchmakingSettings.Settings));

    /// <summary>True from the moment when the curtain begins to fall until it begins to rise.</summary>
    IObservable<bool> IsCurtainClosed =>
        Phases
            .Select(phase => phase is InterRoundSceneState.Phase.Transition or InterRoundSceneState.Phase.Prepare)
            .StartWith(false)
            .DistinctUntilChanged();

    public IObservable<bool> IsReconnecting => networkStatus.IsReconnecting;

    IObservable<InterRoundSceneState.Phase> Phases =>
        flow.Models().Select(model => model.InterRoundSceneState.CurrentPhase).DistinctUntilChanged();

    public void Initialize()
    {
        characterRenderer.SetCustomTexture();
        _isLeaderboardShown = leaderboardConfig.SaveLeaderboardStateBetweenSessions
            ? playerPrefs.GetLeaderboardStateValue(leaderboardConfig.OpenLeaderboardEveryRound)
            : leaderboardConfig.OpenLeaderboardEveryRound;

        _disposable.Add(flow.Models().Subscribe(UpdateState));
        _disposable.Add(
            flow.Errors().Subscribe(error => navigator.LeaveFight(new(FightFinishReason.Error, TextKeyOf(error))))
        );

        _coreControlsManager = new CoreControlsManager(
            controls,
            devices,
            preloader.CurrentPreloader.CombineLatest(IsCurtainClosed, (shown, isClosed) => shown != null || isClosed),
            modules.CurrentModule.Select(open => open != null)
        );
        _disposable.Add(_coreControlsManager.Enable());
        _disposable.Add(
            State
                .Where(IsResult)
                .Subscribe(_ =>
                {
                    leaveMatchPopup.ClosePopup();
                    navigator.CloseSettings();
                })
        );
        _disposable.Add(
            LeaveLostMatchButton.OnClick.Subscribe(_ => leaveMatchPopup.ShowPopup(FightFinishReason.Leave))
        );
        _disposable.Add(IsCurtainClosed.Subscribe(BlockKeysBehindCurtain));
        _disposable.Add(_curtainBlock);
    }

    public bool TryOpenSettings()
    {
        if (IsResult(State.Value))
            return false;
        navigator.OpenSettings();
        return true;
    }

    public void OnClickContinueButton() => leaveMatchPopup.ShowPopup(FightFinishReason.Normal);

    public void Dispose()
    {
        if (leaderboardConfig.SaveLeaderboardStateBetweenSessions)
            playerPrefs.SetLeaderboardStateValue(_isLeaderboardShown);
        _states.Dispose();
        _disposable.Dispose();
        _wheelButtonCooldown.Dispose();
        _customizationWheelButtonState.Dispose();
    }

    void BlockKeysBehindCurtain(bool isClosed) =>
        _curtainBlock.Disposable = isClosed
            ? blocks.Block(CurtainBlockReason, UIBlockQueuePriority.ModuleAnimation)
            : null;

    /// <summary>Returns the key of the error's text. A server that refuses the connection to a player who is
    /// already in the match has closed the match.</summary>
    string TextKeyOf(NetworkError error) =>
        error.Code == ErrorCode.ConnectionRefused && flow.GameFlowModel.TotalPlayers > 0
            ? MatchClosed
            : error.Code.ToString();

    static bool IsResult(GameFlowUiState state) =>
        state
            is GameFlowUiState.ShortRoundResult
                or GameFlowUiState.ShowRoundResult
                or GameFlowUiState.ShowQualificationScene;

    static int SecondsToStart(GameFlowViewModel model) =>
        model.State == GameFlowState.Ready && model.TryGetCountdown(out var seconds) ? (int)MathF.Ceiling(seconds) : 0;

    static int SecondsToEnd(GameFlowViewModel model) =>
        model.State == GameFlowState.Play && !model.IsInfiniteEndTime() && model.TryGetTotalSeconds(out var seconds)
            ? (int)MathF.Ceiling(seconds)
            : 0;

    void UpdateState(GameFlowViewModel model) =>
        _states.Update(
            model,
            death.State.Value == PlayerDeathState.Alive,
            roundResult.WinnerExist,
            GameHost.Current!.Time.Elapsed
        );

    /// <summary>Returns the models of a widget that is shown only in one state
    /// of the HUD, and null in all others.</summary>
    IObservable<T?> While<T>(GameFlowUiState wanted, Func<IObservable<T?>> models)
        where T : class => State.Select(state => state == wanted ? models() : Observable.Return<T?>(null)).Switch();

    IObservable<ICoreLeaderboardPanelPresentationModel?> LeaderboardIn(GameFlowUiState state) =>
        Observable.Create<ICoreLeaderboardPanelPresentationModel?>(observer =>
        {
            if (state is not (GameFlowUiState.Play or GameFlowUiState.Spectator or GameFlowUiState.Dead))
            {
                observer.OnNext(null);
                return Disposable.Empty;
            }

            var isDead = state == GameFlowUiState.Dead;
            if (!isDead && !leaderboardConfig.SaveLeaderboardStateBetweenRounds)
                _isLeaderboardShown = leaderboardConfig.OpenLeaderboardEveryRound;
            var panel = new CoreLeaderboardPanelPresentationModel(
                leaderboard,
                leaderboardConfig,
                devices,
                shown: isDead || _isLeaderboardShown,
                showBackground: isDead
            );
            observer.OnNext(panel);
            if (isDead)
                return panel;

            var toggles = leaderboard
                .Toggles()
                .Subscribe(_ =>
                {
                    _isLeaderboardShown = !_isLeaderboardShown;
                    panel.ShowLeaderboard(_isLeaderboardShown);
                });
            return new CompositeDisposable(toggles, panel);
        });

    static bool IsKnown(PlayerDeathState cause)
    {
        if (Enum.IsDefined(cause))
            return true;
        Log.Error("Not supported state");
        return false;
    }

    DeathScreenModel? Fill(DeathScreenModel screen, PlayerDeathState cause, GameFlowUiState state)
    {
        if (state != GameFlowUiState.Dead || cause == PlayerDeathState.Alive)
        {
            screen.SetHiddenState();
            return null;
        }

        if (cause == PlayerDeathState.KilledByPlayer)
            screen.SetKilledByPlayerState(
                death.KillerProfile,
                death.KillerName,
                death.Skin,
                death.KillerPickup,
                death.KillerObjectIndex,
                death.TimeStep
            );
        else
            screen.SetSuicideState(death.KillerObjectIndex);
        return screen;
    }
}
