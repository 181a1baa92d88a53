/*
 * Builds the message boxes about teams: notices with one button and questions with two. A
 * confirmed question dispatches its command through the mediator, and the optional callback gets
 * the answer. Names and texts are fixed when the box is created, while the checks before a kick or
 * a leave look at the team again when the player answers.
 */
using Kestro.UI.Base;
using Pexa.Meta.Models.Team;

namespace Pexa.Meta.PresentationModels;

public sealed class TeamDialogsFactory(ITeamModel teamModel, IMediator mediator, IReadOnlyStateContainer<Player> state)
    : ITeamDialogsFactory
{
    /// <summary>
    /// Read from the model on each access, because the team can be replaced while a question is
    /// open.
    /// </summary>
    pexaDTO.BattleTeam? Team => teamModel.Team.Value;
    int TeamSize => Team?.Members.Count ?? 0;

    /// <summary>
    /// The team must already be in the model, since the message names its owner; with a null team,
    /// reading Owner throws.
    /// </summary>
    public DialogData CreateJoinedDialogData() =>
        CreateNotice(
            "joined_team_popup_title",
            MessageWithName("joined_team_popup_description", Team.GetTeamPlayerById(Team!.Owner).Name)
        );

    public DialogData CreateHostLeftDialogData(string hostName) =>
        CreateNotice("leave_team_popup_title", MessageWithName("host_left_popup_description", hostName));

    public DialogData CreateYourKickedDialogData() =>
        CreateNotice("your_kicked_popup_title", LabelModel.Alias("your_kicked_popup_description"));

    public DialogData CreateKickPlayerDialogData(long playerId, Action<bool>? onCloseCallback)
    {
        var message = MessageWithName("kick_teammate_popup_description", Team.GetTeamPlayerById(playerId).Name);
        Log.Info($"[PEXA-11405] Creating kick dialog for {playerId}, team size: {TeamSize}");
        return CreateQuestion(
            "kick_teammate_popup_title",
            message,
            ButtonPresentationModel.Primary("kick_button"),
            isConfirmed =>
            {
                // The caller hears the answer before the kick is dispatched, and hears a refusal
                // too. The leave question does it the other way round, with the callback last.
                onCloseCallback?.Invoke(isConfirmed);
                if (isConfirmed)
                    Kick(playerId);
            }
        );
    }

    public DialogData CreateLeaveDialogData(Action<bool>? onCloseCallback)
    {
        // The host gets a text of its own, because the team ends when the host leaves.
        var (title, message) = Team.IsLocalPlayerOwner(state.State)
            ? ("leave_team_popup_title", "leave_team_popup_description")
            : ("leave_team_guest_popup_title", "leave_team_guest_popup_description");
        return CreateQuestion(
            title,
            LabelModel.Alias(message),
            ButtonPresentationModel.YesButton,
            isConfirmed =>
            {
                // The team may have been disbanded while the dialog was open.
                if (isConfirmed && Team.HasTeam())
                    mediator.Dispatch(new TeamCommand.LeaveCommand()).Subscribe();
                // Passes on the answer, not the outcome: it is true even if the team was already
                // gone and no command was sent.
                onCloseCallback?.Invoke(isConfirmed);
            }
        );
    }

    void Kick(long playerId)
    {
        Log.Info($"[PEXA-11405] Attempt to kick player {playerId}, team size: {TeamSize}");
        // The member may have left between the opening of the question and the answer, and then
        // there is no one to kick.
        if (!Team.ContainsPlayerId(playerId))
        {
            Log.Info("[PEXA-11405] Player has already left, no command dispatched");
            return;
        }
        mediator.Dispatch(new TeamCommand.KickCommand(playerId)).Subscribe();
        Log.Info("[PEXA-11405] Player is in team, command dispatched");
    }

    /// <summary>
    /// Names are escaped here before they go into a localized text, so new messages with a name
    /// should be built with this method.
    /// </summary>
    static LabelModel MessageWithName(string alias, string name) => LabelModel.Alias(alias, TextPic.Escape(name));

    static MessagePopupData CreateNotice(string title, LabelModel message) =>
        CreateBox(title, message, ButtonPresentationModel.OkButton);

    static MessagePopupData CreateQuestion(
        string title,
        LabelModel message,
        ButtonPresentationModel yes,
        Action<bool> answer
    )
    {
        var no = ButtonPresentationModel.CancelButton;
        var dialog = CreateBox(title, message, no, yes);
        // Turns the two buttons into one stream, in which yes gives true and cancel gives false.
        // Take(1) ends it at the first click, so a double click on yes can't dispatch the command
        // twice. The subscription ends with the dialog.
        yes.OnClick.Select(_ => true).Merge(no.OnClick.Select(_ => false)).Take(1).Subscribe(answer).AddTo(dialog);
        return dialog;
    }

    static MessagePopupData CreateBox(
        string title,
        LabelModel message,
        params ICompleteButtonPresentationModel[] buttons
    ) =>
        new(
            LabelModel.Alias(title),
            message,
            new PoolableButtonsPresentationModel(buttons),
            closeOnBackgroundClick: true
        );
}
