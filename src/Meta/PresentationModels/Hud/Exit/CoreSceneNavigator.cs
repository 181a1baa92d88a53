using Kestro.Networking;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Messages;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Network;
using Pexa.Meta.Quality;

namespace Pexa.Meta.PresentationModels;

public enum FightFinishReason
{
    Normal,
    Error,
    Surrender,
    Leave,
}

/// <param name="Error">Alias of the error's text. Empty if there was no error.</param>
public sealed record FightFinishInfo(FightFinishReason Reason, string Error = "");

/// <summary>Takes the player out of the match, and opens the settings over it.</summary>
public interface ICoreSceneNavigator
{
    /// <summary>Shows the winners. The rewards follow when that popup closes, or at once if nobody has won.</summary>
    void ShowWinnerPopup();
    void OpenFightReward();
    void LeaveFight(FightFinishInfo finishInfo);
    void ToMatchmakingScene();
    void OpenSettings();
    void CloseSettings();
}

public sealed class CoreSceneNavigator(
    IDialogDataQueue dialogs,
    IRoundResultUIEventReceiver roundResult,
    IBattleInfoEventReceiver battleInfo,
    IFightResultProvider fightResult,
    ISceneLoader<DebugMatchmakingSceneLoader.Data> matchmakingScene,
    ISceneLoader<MetaSceneLoader.Data> metaScene,
    DarkPocket darkPocket,
    IErrorNotifier<string> errors,
    IProfileElementsFactory profileElements,
    IMediator mediator,
    IModuleSwitcher modules,
    IModuleFactory moduleFactory,
    IQualityManager quality,
    IPreloaderProvider preloader
) : ICoreSceneNavigator, IBackNavigator, IInitializable, IDisposable
{
    const string UnknownError = "unknown_network_error";

    readonly DarkPocketSingleEnter _fight = new(darkPocket, "Fight");
    readonly SerialDisposable _openReward = new();
    readonly SerialDisposable _winnerPopup = new();
    readonly SerialDisposable _error = new();
    IDisposable? _onWinnerSceneFinished;

    public void Initialize()
    {
        _fight.Enter();
        _onWinnerSceneFinished = roundResult.WinnerSceneEnds().Subscribe(_ => _winnerPopup.Disposable = null);
    }

    public void ShowWinnerPopup()
    {
        quality.SetMetaMode();
        if (!roundResult.WinnerExist)
        {
            Log.Info("Winner does not exist, opening fight reward directly.");
            OpenFightReward();
            return;
        }

        var popup = new WinnerDialogData(
            [.. roundResult.RoundResultTeams],
            roundResult.TeamsToPass,
            roundResult.IsCoop,
            profileElements,
            battleInfo.GameMode
        );
        _openReward.Disposable = popup.OnClose.Take(1).Subscribe(_ => OpenFightReward());
        dialogs.Enqueue(popup);
        _winnerPopup.Disposable = Disposable.Create(popup.Close);
        popup.AppearOnScreen();
    }

    public void OpenFightReward()
    {
        Log.Info("OpenFightReward");
        mediator.Dispatch(new TutorialCommand.IncrementFightTutorialStepCommand());
        OnFightExit();
        quality.SetMetaMode();
        fightResult.OpenFightReward();
    }

    public void LeaveFight(FightFinishInfo finishInfo)
    {
        Log.Info($"LeaveFight: {finishInfo.Reason}");
        StopGame();
        if (finishInfo.Reason == FightFinishReason.Normal)
            OpenFightReward();
        else if (finishInfo.Reason != FightFinishReason.Error)
            GoToLobby();
        else if (_error.Disposable == null)
            _error.Disposable = errors
                .CreateNotify(string.IsNullOrWhiteSpace(finishInfo.Error) ? UnknownError : finishInfo.Error)
                .Subscribe(_ => GoToLobby());
    }

    public void ToMatchmakingScene() => matchmakingScene.Load(new());

    public void OpenSettings() =>
        modules.SwitchModule(new ModuleGetter(ModuleName.Settings, () => moduleFactory.Create(ModuleName.Settings)));

    public void CloseSettings()
    {
        if (modules.CurrentModule.Value?.ModuleName == ModuleName.Settings)
            modules.CloseCurrentModule();
    }

    public void OnBackButtonClick() => CloseSettings();

    public void Dispose()
    {
        _openReward.Dispose();
        _winnerPopup.Dispose();
        _error.Dispose();
        _onWinnerSceneFinished?.Dispose();
    }

    static void StopGame()
    {
        Log.Info("Stop game");
        MessageBroker.Default.Publish(new StopClientGameMessage());
    }

    void OnFightExit()
    {
        Log.Info("OnFightExit");
        StopGame();
        _fight.Exit();
    }

    /// <summary>Loads the menus behind a loading screen, because nothing else is left to see.</summary>
    void GoToLobby()
    {
        if (!preloader.IsPreloaderShown)
            preloader.ShowBasicPreloader();
        OnFightExit();
        metaScene.Load(new());
    }
}
