/*
 * Keeps the state of one search: whether it runs, its options, its cancellation and its watch on
 * the connection. A click goes through ChooseQueue, StartMatchmaking and RunSearch to
 * DoHostingMatchmaking, which ends in a launch, a restart or a failure. LeaveMatchmaking undoes
 * all of that state, and GiveUp calls it before it shows an error. A restart replaces only the
 * cancellation and the search, so observers of InMatchmaking notice nothing.
 */
using Pexa.Matchmaking;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Models;
using Pexa.Meta.Models.Team;
using Pexa.Meta.Network;
using Pexa.Meta.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Handles the fight button: picks the matchmaking queue, runs the search, connects to the match that is found, and
/// tells the player when the search fails.
/// </summary>
public sealed partial class MatchmakingProvider(
    IPlayerAuthentication authentication,
    IQosResultProvider qos,
    IClientMatchmaker matchmaker,
    Lazy<IGameServerConnector> connector,
    IFactory<IMatchmakingQueueOptions, IMatchmakerTicketAgent> agents,
    IDialogDataQueue<DialogData> dialogs,
    IUIBlockerDataQueue blocker,
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    ITeamModel teamModel,
    TeamToFightEventHandler teamStart,
    IToastPublisher toasts,
    IMatchmakerQueueProvider queues,
    IServerVariablesHolder variables,
    IBattleGameModeModel gameMode,
    INetworkConnectionStateObserver connection,
    IAppSettings<EnvironmentSettings> environment,
    IAppSettings<MatchmakingSettings> settings
) : IMatchmakingProvider, IDisposable
{
    public const string START_COOP_SOLO_TOAST = "start_coop_solo_toast",
        TITLE_ERROR = "title_error",
        MATCHMAKING_ERROR_DESCRIPTION = "matchmaking_unknown_error",
        HIGH_LATENCY_ERROR_DESCRIPTION = "matchmaking_high_latency_error",
        MATCHMAKING_SUCCESS_BLOCK_REASON = "Matchmaking Success";

    readonly ReactiveProperty<bool> _inMatchmaking = new();
    readonly ReactiveProperty<bool> _isLaunching = new();
    readonly ReactiveEvent<Unit> _onStartBattle = new();
    readonly SerialDisposable _block = new(),
        _connectionSubscription = new();

    /// <summary>Holds the cancellation of the running search. Setting it to null cancels that search.</summary>
    readonly SerialDisposable _search = new();
    IMatchmakingQueueOptions? _options;

    public IReadOnlyReactiveProperty<bool> InMatchmaking => _inMatchmaking;
    public IReadOnlyReactiveProperty<bool> IsLaunching => _isLaunching;
    public IObservable<Unit> OnStartBattle => _onStartBattle;

    pexaDTO.BattleTeam? Team => teamModel.Team.Value;
    bool IsReadyInTeam => Team.ContainsPlayerId(state.State.PlayerId) && Team.IsLocalPlayerReadyState(state.State);

    public IMatchmakingQueueOptions? GetCurrentMatchmakingOptions() => _options;

    public IObservable<bool> OnFightButtonClick()
    {
        // A team without teammates is turned away before any state changes.
        if (Team.HasTeam() && !Team.HasTeammates())
        {
            toasts.Publish(new ToastModel(LabelModel.Alias(START_COOP_SOLO_TOAST)));
            return Observable.Return(false);
        }

        if (_inMatchmaking.Value)
            LeaveMatchmaking();
        else
            StartMatchmaking(ChooseQueue());
        // The property emits its present value on subscription, so after a start the subscriber
        // gets true first, and after a stop false.
        return _inMatchmaking;
    }

    public void LeaveMatchmaking()
    {
        // Comes before the check, so the input block is lifted even if no search is running.
        EndLaunch();
        if (!_inMatchmaking.Value)
        {
            Log.Error("[Matchmaking] There is no active matchmaking");
            return;
        }

        // Goes first because TryRestartOrLeave returns at once when the flag is false, so a call
        // caused by the steps below can't start a new search.
        EndSearching();
        if (IsReadyInTeam)
            WithdrawReadiness();
        CancelSearch();
        _options = null;
        Log.Info("[Matchmaking] Leave Matchmaking");
    }

    public void TryRestartOrLeave()
    {
        if (!_inMatchmaking.Value)
            return;
        if (_options == null || !IsReadyInTeam)
        {
            LeaveMatchmaking();
            return;
        }

        Log.Info("[Matchmaking] Silently Restart matchmaking");
        // Must precede RunSearch: KestroMatchmaker answers AlreadyStarted while it holds a search,
        // and cancelling makes it let go of that search before it awaits the ticket's withdrawal.
        CancelSearch();
        RunSearch(_options);
    }

    public void Dispose()
    {
        _block.Dispose();
        _connectionSubscription.Dispose();
        CancelSearch();
        _inMatchmaking.Dispose();
        _isLaunching.Dispose();
        Log.Info("[Matchmaking] MatchmakingProvider disposed");
    }

    IMatchmakingQueueOptions ChooseQueue()
    {
        // The team is checked before the mode, so a team gets the coop queue even when arcade mode
        // is selected.
        if (Team.HasTeam())
            return new TeamMatchmakingOptions(teamModel, queues.GetBlitzCoopQueue(Team.MaxSize));
        if (gameMode.BattleGameMode.Value == BattleGameMode.ArcadeMode)
            return new ArcadeMatchmakingOptions(queues.ArcadeQueueName);

        // Unfinished training only adds a log line; the queue stays the same.
        if (mediator.Dispatch(new TutorialQuery.GetFightTutorialProgress()) != FightTutorialProgress.Completed)
            Log.Info(
                $"{TutorialQuery.FightTutorialStepVar}={variables.GetVariableInt(TutorialQuery.FightTutorialStepVar)}"
            );
        return new SingleMatchmakingOptions(queues.BlitzQueueName);
    }

    void StartMatchmaking(IMatchmakingQueueOptions options)
    {
        Log.Info("[Matchmaking] StartMatchmaking...");
        _options = options;
        _inMatchmaking.Value = true;

        // The server drops the ticket when the connection is lost, so the search would never end.
        var lost = connection.NetworkEstablishedAsObservable.Skip(1).Where(isEstablished => !isEstablished);
        // The first value is skipped, so only a later false ends the search.
        _connectionSubscription.Disposable = lost.Subscribe(_ => GiveUp(MATCHMAKING_ERROR_DESCRIPTION));
        RunSearch(options);
    }

    void RunSearch(IMatchmakingQueueOptions options)
    {
        var search = new CancellationDisposable();
        // Replacing the content disposes the previous one and so cancels its token; at most one
        // search has a live token.
        _search.Disposable = search;
        DoHostingMatchmaking(options, search.Token).Forget();
    }

    void CancelSearch()
    {
        // The token stops the stages outside the matchmaker, such as the start delay, and keeps a
        // late result from being launched or reported. The call below makes the matchmaker
        // withdraw a ticket it already has.
        _search.Disposable = null;
        matchmaker.CancelMatchmaking().Forget();
    }

    void EndLaunch()
    {
        _block.Disposable = null;
        _isLaunching.Value = false;
    }

    void EndSearching()
    {
        _connectionSubscription.Disposable = null;
        _inMatchmaking.Value = false;
    }

    /// <summary>
    /// Nobody waits for the answer. Without the error handler, Rx would throw a failure instead of
    /// logging it.
    /// </summary>
    void WithdrawReadiness() =>
        mediator
            .Dispatch(new TeamQuery.SetReadyQuery(false, "", []))
            .Subscribe(_ => { }, error => Log.Warning($"[Matchmaking] Readiness stays: {error.Message}"));

    void GiveUp(string messageAlias)
    {
        var ok = new ButtonPresentationModel(
            ButtonType.Undefined,
            LabelModel.Alias(ButtonPresentationModel.BUTTON_OK),
            UiKeyCommand.Continue
        );
        // LeaveMatchmaking logs an error when nothing runs, hence the check. Leaving also cancels
        // the token, so DoHostingMatchmaking drops the result of this search and no second dialog
        // follows.
        if (_inMatchmaking.Value)
            LeaveMatchmaking();
        dialogs.Enqueue(
            new MessagePopupData(
                LabelModel.Alias(TITLE_ERROR),
                LabelModel.Alias(messageAlias),
                new PoolableButtonsPresentationModel(ok),
                DialogsQueuePriority.Network,
                closeOnBackgroundClick: true,
                showHelpButton: true
            )
        );
    }
}
