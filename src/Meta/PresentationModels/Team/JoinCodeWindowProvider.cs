/*
 * Shows an input popup for a team code and turns its confirmation into a join command. The confirm
 * button calls Accept on the popup, which runs Join through its OnAccept callback and gets back
 * whether the player has joined. Success also queues the joined notice.
 */
using Engine.UI;

namespace Pexa.Meta.PresentationModels;

public interface IJoinCodeWindowProvider
{
    void Show();
}

/// <summary>
/// The window in which the player enters a team's code. The server checks the code, and its error is shown below the
/// text field.
/// </summary>
public sealed class JoinCodeWindowProvider(
    IDialogDataQueue<DialogData> dialogs,
    IMediator mediator,
    ITeamDialogsFactory teamDialogs,
    ILocalizationProvider localization
) : IJoinCodeWindowProvider
{
    public const string JOIN_TITLE = "join_popup_title",
        JOIN_BODY = "join_popup_description";

    static readonly Color ErrorColor = new(1, 0.72f, 0.84f);

    public void Show()
    {
        // Join writes its error into this same object, which is how the text reaches the popup
        // that is already open.
        var labels = new InputPopupData.LabelSettings(LabelModel.Alias(JOIN_TITLE), LabelModel.Alias(JOIN_BODY));
        var close = ButtonPresentationModel.Secondary("close");
        var accept = new ButtonPresentationModel(ButtonType.Primary, LabelModel.Alias("confirm"), UiKeyCommand.Confirm);
        var popup = new InputPopupData(
            labels,
            new(int.MaxValue, "", TextContent.Any, InputValidationHelper.DummyValidation),
            new PoolableButtonsPresentationModel(close, accept),
            accept,
            new(OnAccept: code => Join(code, labels)),
            backgroundClose: true,
            DialogsQueuePriority.Input
        );
        // Both subscriptions are tied to the popup and end with it.
        accept.OnClick.Subscribe(_ => popup.Accept()).AddTo(popup);
        close.OnClick.Subscribe(_ => popup.Cancel()).AddTo(popup);
        dialogs.Enqueue(popup);
    }

    /// <summary>
    /// Treats the exception's message as a localization key. If there is no such key, the general
    /// failure text is used, so raw error text isn't displayed.
    /// </summary>
    LabelModel CreateErrorLabel(Exception error) =>
        new(
            localization.Contains(error.Message) ? error.Message : "join_popup_failed",
            isAlias: true,
            ErrorColor,
            args: null
        );

    /// <summary>
    /// Catch comes after Do, so an exception while the notice is created also counts as a failed
    /// join. The popup then receives false as an ordinary result, not an error.
    /// </summary>
    IObservable<InputPopupData.AcceptResult> Join(string code, InputPopupData.LabelSettings labels) =>
        mediator
            .Dispatch(new TeamCommand.JoinCommand(code))
            .Do(_ => dialogs.Enqueue(teamDialogs.CreateJoinedDialogData()))
            .Select(_ => true)
            .Catch(
                (Exception error) =>
                {
                    labels.SetSubMessageFail(CreateErrorLabel(error));
                    return Observable.Return(false);
                }
            )
            .Select(hasJoined => new InputPopupData.AcceptResult(hasJoined));
}
