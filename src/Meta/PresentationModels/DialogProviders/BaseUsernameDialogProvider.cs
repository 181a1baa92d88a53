/*
 * Runs the dialog in which a name is typed, and leaves to subclasses what happens with an accepted
 * one. ShowEnterNameDialog builds the popup from the server's length limits and the overridable
 * texts and buttons, then hands it callbacks. Validation and acceptance both go through Censored,
 * so they follow the same rules. A name that passes reaches Apply in its censored form, and a
 * refused one leads to an error notice.
 */
using System.Globalization;
using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

public interface IUsernameDialogProvider
{
    void ShowEnterNameDialog();
}

/// <summary>Asks the player for a name, and accepts only names that the rules allow.</summary>
public abstract class BaseUsernameDialogProvider(
    IMediator mediator,
    IDialogDataQueue dialogsQueue,
    IErrorNotifier<string> errorNotifier
) : IUsernameDialogProvider, IDisposable
{
    /// <summary>
    /// Holds the error notices. They belong to the provider rather than to a popup, so they last
    /// until Dispose.
    /// </summary>
    readonly CompositeDisposable _subscriptions = [];

    protected IMediator Mediator => mediator;
    protected virtual string MessageAlias => "username_window_hint";
    protected virtual string InitialName => "";

    public void ShowEnterNameDialog()
    {
        var limits = mediator.Dispatch(new UserConstantsQuery.GetUserConstants());
        var lengths = LabelModel.Alias(
            "username_window_symbols",
            limits.MinDisplayNameLength.ToString(CultureInfo.InvariantCulture),
            limits.MaxDisplayNameLength.ToString(CultureInfo.InvariantCulture)
        );
        var cancel = CreateCancelButton();
        var accept = CreateAcceptButton();
        // A subclass can return null for the cancel button. The popup then has just the accept
        // button, and shows the leave button instead.
        var buttons = new PoolableButtonsPresentationModel(cancel == null ? [accept] : [cancel, accept]);
        var popup = new InputPopupData(
            new(LabelModel.Alias("username_window_title"), LabelModel.Alias(MessageAlias), lengths),
            new(limits.MaxDisplayNameLength, InitialName, ContentType: default, InputValidationHelper.Alphanumeric),
            buttons,
            accept,
            new(OnAccept: Accept, OnValidateInput: IsUsernameVerified, OnDialogCloseWithCurrentInput: OnClosed),
            backgroundClose: false,
            DialogsQueuePriority.Input
        )
        {
            ShowLeaveButton = cancel == null,
        };
        // The buttons and their click handlers are tied to the popup, so that each dialog releases
        // its own.
        buttons.AddTo(popup);
        accept.OnClick.Subscribe(_ => popup.Accept()).AddTo(popup);
        cancel?.OnClick.Subscribe(_ => popup.Cancel()).AddTo(popup);
        dialogsQueue.Enqueue(popup);
    }

    /// <summary>
    /// Asks the mediator twice for a name that is allowed, once for the rules and once for the
    /// censor, whenever the input is validated.
    /// </summary>
    public bool IsUsernameVerified(string username) => Censored(username) != null;

    /// <summary>
    /// Deferred, so the check and Apply run when the result is subscribed to, not when this is
    /// called. Each subscription runs them again.
    /// </summary>
    public IObservable<InputPopupData.AcceptResult> Accept(string username) =>
        Observable.Defer(() =>
        {
            var name = Censored(username);
            if (name == null)
                _subscriptions.Add(errorNotifier.CreateNotify("check_your_name_message").Subscribe());
            else
                Apply(name);
            // False tells the popup that the name was refused. Apply has already run by the time
            // true is returned.
            return Observable.Return(new InputPopupData.AcceptResult(name != null));
        });

    public virtual void Dispose() => _subscriptions.Dispose();

    /// <summary>
    /// Receives the censored name, which may differ from the typed one.
    /// </summary>
    protected abstract void Apply(string username);

    /// <param name="text">What stood in the field.</param>
    protected virtual void OnClosed(string text) { }

    protected virtual ICompleteButtonPresentationModel CreateAcceptButton() =>
        new ButtonPresentationModel(ButtonType.Primary, LabelModel.Alias("confirm"), UiKeyCommand.Confirm);

    protected virtual ICompleteButtonPresentationModel? CreateCancelButton() => ButtonPresentationModel.CancelButton;

    /// <summary>Returns the name as other players will see it, or null if it is refused.</summary>
    string? Censored(string username)
    {
        // The rules come first, so a name that breaks them isn't sent to the censor.
        if (!mediator.Dispatch(new AccountQuery.IsNameAllowed(username)))
            return null;
        var verdict = mediator.Dispatch(new AccountQuery.GetCensoredNickname(username));
        // A verified name without a replacement is used as typed: "Anna" with no nickname in the
        // verdict stays "Anna". If the verdict carries a nickname, that one is used, and an
        // unverified name gives null.
        return verdict.IsVerified ? verdict.Nickname ?? username : null;
    }
}
