using System.Globalization;
using Pexa.Meta.Models;
using Pexa.Meta.Models.Team;
using Pexa.Meta.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>The button with the game mode that the fight button will start. A click opens the choice of modes, once the
/// tutorial's matches have been played.</summary>
public interface IModeButtonPresentationModel
{
    IReadOnlyReactiveProperty<BattleGameMode> State { get; }
    IObservable<bool> IsEnabledObservable { get; }

    /// <summary>The mode's name. For the arcade, it is the name of the
    /// mode that the arcade offers at present.</summary>
    IObservable<ILabelModel> Label { get; }

    void Click();
}

public sealed class ModeButtonPresentationModel(
    IDialogDataQueue<DialogData> dialogs,
    IBattleGameModeModel gameMode,
    IMetaNavigator navigator,
    ITeamModel teamModel,
    IToastPublisher toasts,
    IMediator mediator,
    IServerVariablesHolder variables,
    IArcadeModeInfoProvider arcade
) : IModeButtonPresentationModel
{
    public const string TUTORIAL_NOT_FINISHED = "tutorial_not_finished";

    public IReadOnlyReactiveProperty<BattleGameMode> State => gameMode.BattleGameMode;

    public IObservable<bool> IsEnabledObservable =>
        variables
            .OnSetVariable.Where(variable => variable.Key == TutorialQuery.FightTutorialStepVar)
            .AsSignal()
            .Merge(variables.HolderUpdate)
            .NowAndOnEach(IsEnabled);

    public IObservable<ILabelModel> Label =>
        State.CombineLatest(
            arcade.CurrentModeInfo,
            (mode, info) =>
                LabelModel.Alias(mode == BattleGameMode.ArcadeMode ? info.CurrentModeNameAlias : mode.ToString())
        );

    // Only a mode choice that the tutorial locks is ever opened, by the tutorial's end.
    public bool IsEnabled() =>
        mediator.Dispatch(new MainMenuQuery.IsModeChoiceLockedInTutorial())
        && mediator.Dispatch(new TutorialQuery.GetFightTutorialProgress()) == FightTutorialProgress.Completed;

    public int GetGamesRemaining() =>
        mediator.Dispatch(new TutorialQuery.GetNumberOfTutorialGames())
        - variables.GetVariableInt(TutorialQuery.FightTutorialStepVar);

    public void Click()
    {
        if (IsEnabled())
        {
            dialogs.Enqueue(new ModeChoosePopupData(gameMode, navigator, teamModel, arcade, mediator));
            return;
        }
        var games = GetGamesRemaining().ToString(CultureInfo.InvariantCulture);
        toasts.Publish(new ToastModel(LabelModel.Alias(TUTORIAL_NOT_FINISHED, games)));
    }
}
