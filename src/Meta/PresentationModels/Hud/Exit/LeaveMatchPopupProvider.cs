using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.PresentationModels;

/// <summary>Asks before the player leaves a match.</summary>
public interface ILeaveMatchPopupProvider
{
    void ShowPopup(FightFinishReason reason);
    void ClosePopup();
}

public sealed class LeaveMatchPopupProvider(
    IDialogDataQueue dialogs,
    ICoreSceneNavigator navigator,
    IGameFlowEventReceiver flow
) : ILeaveMatchPopupProvider, IDisposable
{
    const string LEAVE_TITLE = "leave_in_match_title";
    const string LEAVE_DESC = "leave_in_match_desc";
    const string LEAVE_TRAINING_DESC = "leave_training_desc";
    const string LEAVE_WATCHING_DESC = "leave_watching_desc";
    const string LEAVE_BUTTON = "leave_match_confirm";
    const string STAY_BUTTON = "leave_match_cancel";

    MessagePopupData? _open;

    public void ShowPopup(FightFinishReason reason)
    {
        var stay = new ButtonPresentationModel(ButtonType.Secondary, LabelModel.Alias(STAY_BUTTON), UiKeyCommand.Back);
        var leave = new ButtonPresentationModel(
            ButtonType.Primary,
            LabelModel.Alias(LEAVE_BUTTON),
            UiKeyCommand.Continue
        );
        // Only the training is played alone, and only there one is rewarded in any case.
        var isTraining = flow.GameFlowModel.TotalPlayers == 1;
        var isWatching = reason == FightFinishReason.Normal;
        var popup = new MessagePopupData(
            LabelModel.Alias(LEAVE_TITLE),
            LabelModel.Alias(
                isTraining ? LEAVE_TRAINING_DESC
                : isWatching ? LEAVE_WATCHING_DESC
                : LEAVE_DESC
            ),
            new PoolableButtonsPresentationModel(stay, leave),
            closeOnBackgroundClick: true
        );
        leave.OnClick.Subscribe(_ => navigator.LeaveFight(new FightFinishInfo(reason))).AddTo(popup);
        popup.OnClose.Subscribe(_ => _open = null).AddTo(popup);
        _open = popup;
        dialogs.Enqueue(popup);
    }

    public void ClosePopup() => _open?.Close();

    /// <summary>Closes the question. The queue of dialogs outlives the scene, and
    /// would show the question in the menus.</summary>
    public void Dispose() => ClosePopup();
}
