/*
 * Adapts the name dialog to a player who already has a name: another message, a command that
 * changes the name, and a price on the accept button if there is one. The base class does the
 * rest, so Apply receives a name that has been checked and censored.
 */
using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

public interface IChangeUsernameDialogProvider : IUsernameDialogProvider;

/// <summary>Lets the player change their name, which may have a price.</summary>
public sealed class UsernameChangeDialogProvider(
    IMediator mediator,
    IDialogDataQueue dialogsQueue,
    IErrorNotifier<string> errorNotifier,
    IMetaNavigator metaNavigator,
    IReadOnlyStateContainer<Player> stateContainer
) : BaseUsernameDialogProvider(mediator, dialogsQueue, errorNotifier), IChangeUsernameDialogProvider
{
    protected override string MessageAlias => "change_name_message";

    protected override void Apply(string username) => Mediator.Dispatch(new AccountCommand.ChangeNameCommand(username));

    /// <summary>
    /// The price is queried each time the dialog is built. If it is null, the plain confirm button
    /// of the base class is used.
    /// </summary>
    protected override ICompleteButtonPresentationModel CreateAcceptButton() =>
        Mediator.Dispatch(new AccountQuery.GetNameChangePrice()) is { } price
            ? new PoolableButtonWithPricePresentationModel(
                [price],
                UiKeyCommand.Confirm,
                Mediator,
                stateContainer,
                metaNavigator,
                LabelModel.Alias("confirm")
            )
            : base.CreateAcceptButton();
}
