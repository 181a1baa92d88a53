/*
 * Links and unlinks a Quorl ID from a row of the settings. Linking obtains a token through a popup
 * and adds it to the account. Unlinking asks for confirmation, and forgets the login only after
 * the server has agreed. The button and the address follow HasQuorlId, so neither path updates the
 * row directly. QuorlIdSettingsRows creates a new model whenever the section is built.
 */
using Kestro.Networking.Proto;
using Pexa.Meta.Platform.Accounts;

namespace Pexa.Meta.PresentationModels;

/// <summary>The settings row that links a Quorl ID to this account, or unlinks it.</summary>
public sealed class QuorlIdSettingsModel(
    IQuorlIdProvider quorlId,
    IDialogDataQueue dialogs,
    IMediator mediator,
    IAccountProvider accounts
) : RegulatoryElementPresentationModel(0, nameLabel: null)
{
    const string UNLINK = "unlink_quorl_id";

    public override PoolableComponentType Type => PoolableComponentType.QuorlIdSettingsElement;

    /// <summary>
    /// Each value of HasQuorlId yields a new button, whose colour, caption and action fit that
    /// state. The click is wired before the button is handed out.
    /// </summary>
    public IObservable<IButtonModel> LoginButton =>
        CollectionObservableHelper.CreateCollectionObservable<IButtonModel, bool>(
            (bindings, observer, isLinked) =>
            {
                var button = isLinked
                    ? new ButtonModel(LabelModel.Alias(UNLINK), UiKeyCommand.Empty, ButtonState.Red)
                    : RegulatoryButtonElementPresentationModel.ButtonOf(
                        ConnectSettingsElementModel.CONNECT_ALIAS,
                        ButtonState.Yellow
                    );
                Action act = isLinked ? Unlink : Login;
                bindings.Add(button.OnClick.Subscribe(_ => act()));
                observer.OnNext(button);
            },
            accounts.HasQuorlId
        );

    /// <summary>
    /// The e-mail address of the Quorl ID, masked, since players share their screens. Null if none is linked.
    /// </summary>
    public IObservable<string?> Email => accounts.HasQuorlId.Select(_ => Mask(accounts.QuorlIdAccount?.Login));

    public void Login() => quorlId.ShowQuorlIdMethodPopup(Link);

    public void Unlink()
    {
        var confirm = new ButtonPresentationModel(ButtonType.Red, LabelModel.Alias(UNLINK), UiKeyCommand.Confirm);
        var popup = new MessagePopupData(
            LabelModel.Alias("unlink_confirm_popup_title"),
            LabelModel.Alias("unlink_confirm_popup_message"),
            new PoolableButtonsPresentationModel(ButtonPresentationModel.CancelButton, confirm),
            closeOnBackgroundClick: true
        );
        // Only the confirming button gets a handler. It is attached before the popup is queued and
        // ends with the popup.
        confirm.OnClick.Subscribe(_ => SendUnlink()).AddTo(popup);
        dialogs.Enqueue(popup);
    }

    /// <summary>Replaces the part in front of the @ by asterisks.</summary>
    static string? Mask(string? address)
    {
        var atSign = address?.LastIndexOf('@') ?? -1;
        return atSign > 0 ? $"***{address![atSign..]}" : address;
    }

    void Link(QuorlIdResult result)
    {
        // A result without a token ends the attempt, and nothing is sent.
        if (result.Token is not { } token)
            return;
        var login = new AuthToken { Type = AuthType.Quorl, Data = token.atk };
        mediator
            .Dispatch(new AccountCommand.AddExtraAccount(login, accounts.CurrentAuthType))
            .Subscribe(_ => { }, OnFailed);
    }

    void SendUnlink()
    {
        // The account is read when the player confirms, not when the popup opens. If none is
        // linked by then, nothing is sent.
        if (accounts.QuorlIdAccount is { } account)
            mediator.Dispatch(new AccountCommand.UnlinkAccount(account)).Subscribe(_ => OnUnlinked(), OnFailed);
    }

    void OnUnlinked()
    {
        // Reached only when the command has succeeded, so a failed unlinking leaves the login
        // remembered.
        quorlId.ForgetLogin();
        accounts.UpdateAccounts();
    }

    static void OnFailed(Exception error) => Log.Warning($"The account stays as it was: {error.Message}");
}

public sealed class QuorlIdSettingsRows(
    IQuorlIdProvider quorlId,
    IDialogDataQueue dialogs,
    IMediator mediator,
    IAccountProvider accounts
) : IGameSettingsRows
{
    public GameSettingsPosition Position => GameSettingsPosition.Account;

    /// <summary>
    /// The model is a row itself, so it is added directly, together with its title and description.
    /// </summary>
    public void AddRows(SettingsBuilder rows) =>
        rows.AddElementWithDescription(
            new QuorlIdSettingsModel(quorlId, dialogs, mediator, accounts),
            LabelModel.Alias("settings_quorl_id"),
            LabelModel.Alias("settings_quorl_id_description")
        );
}
