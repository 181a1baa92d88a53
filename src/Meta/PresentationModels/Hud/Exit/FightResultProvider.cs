using Pexa.Client.UI.BattleUI;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Network;
using Pexa.Meta.Platform.Analytics;
using Pexa.Meta.Platform.Common;

namespace Pexa.Meta.PresentationModels;

public interface IFightResultProvider
{
    /// <summary>Shows what the match has earned, and then takes the player
    /// to the menus or into the next match.</summary>
    void OpenFightReward();
}

/// <summary>Waits until the server has sent the result of the match, and then shows the rewards.</summary>
public sealed class FightResultProvider(
    BattleResultEventHandler battleResults,
    QuestRefreshEventHandler questRefreshes,
    IPreloaderProvider preloader,
    IFightRewardNavigator rewards,
    ISceneLoader<MetaSceneLoader.Data> metaScene,
    IAppSettings<PvpResultSettings> settings,
    IConnectionRestarter connection,
    IMediator mediator,
    IMatchmakingProvider matchmaking,
    IDialogDataQueue dialogs,
    ISleepBlocker sleep,
    IBattleInfoEventReceiver battleInfo,
    IEventLogger? events = null
) : IFightResultProvider, IInitializable, IDisposable
{
    readonly ReactiveProperty<bool> _hasBattleResult = new();
    readonly CompositeDisposable _wait = [];
    readonly CompositeDisposable _search = [];
    readonly SerialDisposable _rewardsClosed = new();
    IDisposable? _serverEvents;
    SearchWindowDialogData? _searchWindow;

    /// <summary>Listens for both events from the start of the scene, because they may
    /// arrive while the winners are still shown.</summary>
    public void Initialize()
    {
        var quests = questRefreshes.WaitForResult().Do(_ => Log.Info("[Quest] Quest update received"));
        _serverEvents = battleResults
            .WaitForResult()
            .CombineLatest(quests)
            .Subscribe(_ => _hasBattleResult.Value = true);
    }

    public void OpenFightReward()
    {
        if (_wait.Count > 0)
        {
            Log.Error("Attempt to open fight reward twice");
            return;
        }
        if (_hasBattleResult.Value)
        {
            ShowResult();
            return;
        }

        Log.Info("_hasBattleResult == false => show preloader");
        preloader.ShowBasicPreloader();
        Wait(attempt: 1);
    }

    public void Dispose()
    {
        CloseSearchWindow();
        _serverEvents?.Dispose();
        _rewardsClosed.Dispose();
        _wait.Dispose();
        _search.Dispose();
        _hasBattleResult.Dispose();
    }

    void Wait(int attempt)
    {
        _wait.Clear();
        if (_hasBattleResult.Value)
        {
            ShowResult();
            return;
        }

        _wait.Add(_hasBattleResult.Where(has => has).Subscribe(_ => Wait(attempt)));
        _wait.Add(Streams.After(settings.Settings.WaitingForPvpCompletionTimeout).Subscribe(_ => OnTimeout(attempt)));
    }

    void OnTimeout(int attempt)
    {
        Log.Info("[FightResult] Pvp completion timeout, restart connection");
        connection.RestartConnection("[FightResult] Pvp completion timeout", withTimeout: false);
        _wait.Clear();
        if (attempt < settings.Settings.RetryRestartConnectionCount)
        {
            _wait.Add(Streams.After(settings.Settings.ConnectionEstablishingTimeout).Subscribe(_ => Wait(attempt + 1)));
            return;
        }

        Log.Info("[FightResult] Restart connection timeout, go to lobby");
        LoadMetaScene();
    }

    void ShowResult()
    {
        Log.Info("ShowResult");
        _rewardsClosed.Disposable = rewards.TryOpenBattleReward(out var hasReward).Subscribe(OnRewardsClosed);
        if (hasReward)
            preloader.Hide();
    }

    void OnRewardsClosed(FightTRewardCloseType closeType)
    {
        CloseSearchWindow();
        if (closeType != FightTRewardCloseType.PlayAgain)
        {
            Log.Info("Result done");
            LoadMetaScene();
            return;
        }

        events?.AddLoggerEvent("BATTLE_RESTART", new RestartLog(battleInfo.BattleId.Text));
        var window = new SearchWindowDialogData(mediator, matchmaking);
        _searchWindow = window;
        window
            .OnCancelMatchmaking.Subscribe(_ =>
            {
                ToggleSearch();
                CloseSearchWindow();
            })
            .AddTo(window);
        dialogs.Enqueue(window);
        ToggleSearch();
    }

    /// <summary>Starts or cancels the search for a match, as the fight button does.
    /// Matchmaking starts the match that it finds.</summary>
    void ToggleSearch()
    {
        _search.Clear();
        _search.Add(sleep.Block());
        _search.Add(matchmaking.OnStartBattle.Subscribe(_ => _search.Clear()));
        _search.Add(
            matchmaking
                .OnFightButtonClick()
                .Where(isSearching => !isSearching)
                .Take(1)
                .Subscribe(_ =>
                {
                    Log.Info("Cancel matchmaking. Load meta scene");
                    _search.Clear();
                    LoadMetaScene();
                })
        );
    }

    void CloseSearchWindow()
    {
        if (_searchWindow is not { } window)
            return;
        _searchWindow = null;
        _rewardsClosed.Disposable = null;
        window.Close();
    }

    void LoadMetaScene()
    {
        if (!preloader.IsPreloaderShown)
            preloader.ShowBasicPreloader();
        metaScene.Load(new());
    }

    sealed record RestartLog(string battle_id);
}

/// <summary>Used for matches that are played without the menus, and earn nothing.</summary>
public sealed class DummyFightResultProvider(ISceneLoader<DebugMatchmakingSceneLoader.Data> matchmakingScene)
    : IFightResultProvider
{
    public void OpenFightReward()
    {
        Log.Warning("Skip fight rewards");
        matchmakingScene.Load(new());
    }
}
