namespace Pexa.Meta.PresentationModels;

/// <summary>The message boxes of a team's life; the caller enqueues them. Those that ask do the deed themselves, and tell the answer.</summary>
public interface ITeamDialogsFactory
{
    DialogData CreateJoinedDialogData();
    DialogData CreateKickPlayerDialogData(long playerId, Action<bool>? onCloseCallback);
    DialogData CreateLeaveDialogData(Action<bool>? onCloseCallback);
    DialogData CreateHostLeftDialogData(string hostName);
    DialogData CreateYourKickedDialogData();
}
