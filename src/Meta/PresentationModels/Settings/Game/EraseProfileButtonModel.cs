/*
 * Adds a button that schedules the erasure of the profile after a confirmation, or cancels one
 * that is scheduled. ScheduledEraseDate in the player's state decides both the look of the button
 * and the effect of a click. The answers to the commands do not touch the row, which redraws when
 * that date changes.
 */
using Pexa.Meta.Models.Account;
using Pexa.Meta.State.Helpers;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The settings row that schedules the deletion of the player's profile. Until the server deletes it some days later,
/// the row cancels that.
/// </summary>
public sealed class EraseProfileButtonModel(IMediator mediator, IDialogDataQueue dialogs, PlayerState player)
    : IGameSettingsRows,
        IDisposable
{
    /// <summary>
    /// Shared by both commands. Assigning a new request disposes the subscription to the previous
    /// one, whose answer is then no longer handled here. Once this is disposed, a subscription
    /// assigned later is disposed at once.
    /// </summary>
    readonly SerialDisposable _request = new();

    public GameSettingsPosition Position => GameSettingsPosition.Bottom;
    public bool EraseAvailable => Rules.IsDeletionAvailable;

    /// <summary>
    /// Dispatched anew on each access, so the availability and the number of days are those of the
    /// moment of use.
    /// </summary>
    AccountDeletionResult Rules => mediator.Dispatch(new AccountQuery.GetAccountDeletionSettings());
    string Days => $"{Rules.DeletionDelayInDays}";
    bool IsScheduled => !player.State.ScheduledEraseDate.IsEmpty();

    public void AddRows(SettingsBuilder rows)
    {
        if (!EraseAvailable)
            return;
        var title = LabelModel.Alias("delete_account_settings");
        var row = new RegulatoryButtonElementPresentationModel(title, GetButton());
        rows.AddElementWithDescription(row, title, LabelModel.Alias("delete_account_description", Days));
        // Only the button is exchanged when the date changes. Clicks are subscribed on the row, so
        // that subscription is made once.
        rows.Keep(player.Observe(state => state.ScheduledEraseDate).Subscribe(_ => row.SetButton(GetButton())));
        rows.Keep(row.Clicks.Subscribe(_ => OnClick()));
    }

    public void Dispose() => _request.Dispose();

    ButtonModel GetButton() =>
        IsScheduled
            ? RegulatoryButtonElementPresentationModel.ButtonOf("account_deletion_button_cancel", ButtonState.Yellow)
            : RegulatoryButtonElementPresentationModel.ButtonOf("delete", ButtonState.Red);

    void OnClick()
    {
        // The state is read at the time of the click. Cancelling is sent at once, while scheduling
        // goes through a confirmation first.
        if (IsScheduled)
            _request.Disposable = mediator
                .Dispatch(new AccountCommand.CancelScheduledProfileErase())
                .Subscribe(_ => OnCancelled(), OnFailed);
        else
            AskToSchedule();
    }

    void AskToSchedule()
    {
        // Declining is the primary button and answers to the back key. It has no handler here, so
        // it sends nothing.
        var no = new ButtonPresentationModel(
            ButtonType.Primary,
            LabelModel.Alias("account_deletion_button_no"),
            UiKeyCommand.Back
        );
        var yes = new ButtonPresentationModel(
            ButtonType.Red,
            LabelModel.Alias("account_deletion_button_yes"),
            UiKeyCommand.Continue
        );
        var popup = Popup("account_deletion_header", "account_deletion_body", new(no, yes));
        // Subscribed before the popup is queued, so no click can be missed, and tied to the popup
        // so that the handler ends with it.
        yes.OnClick.Subscribe(_ => Schedule()).AddTo(popup);
        dialogs.Enqueue(popup);
    }

    void Schedule() =>
        _request.Disposable = mediator
            .Dispatch(new AccountCommand.ScheduleProfileErase())
            .Subscribe(_ => Log.Info("[EraseProfilePresentationModel] Profile erasure is scheduled."), OnFailed);

    void OnCancelled()
    {
        Log.Info("[EraseProfilePresentationModel] Scheduled profile erasure is cancelled.");
        dialogs.Enqueue(
            Popup(
                "account_deletion_stop_deletion_header",
                "account_deletion_stop_deletion_body",
                new(ButtonPresentationModel.OkButton)
            )
        );
    }

    /// <summary>
    /// Both commands end here on failure. Only the log is written, and the button keeps following
    /// the date in the state.
    /// </summary>
    static void OnFailed(Exception error) => Log.Warning($"The erasure stays as it was: {error.Message}");

    /// <summary>
    /// The days are passed as an argument to each message, so a text can name the delay: with a
    /// delay of 14, the argument is "14". The title gets no argument.
    /// </summary>
    MessagePopupData Popup(string title, string message, PoolableButtonsPresentationModel buttons) =>
        new(LabelModel.Alias(title), LabelModel.Alias(message, Days), buttons, closeOnBackgroundClick: true);
}
