namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Creates the message boxes about teams; the caller enqueues them. Those that ask for a confirmation also carry out
/// the action, and report the answer.
/// </summary>
public interface ITeamDialogsFactory
{
    DialogData CreateJoinedDialogData();
    DialogData CreateKickPlayerDialogData(long playerId, Action<bool>? onCloseCallback);
    DialogData CreateLeaveDialogData(Action<bool>? onCloseCallback);
    DialogData CreateHostLeftDialogData(string hostName);
    DialogData CreateYourKickedDialogData();
}
