/*
 * Adds a login to the player in two steps: it asks the server for the status of the login, then
 * links it through a separate LinkAccount command. A free login is linked to the current player at
 * once. A taken one opens a choice between the current player and the login's owner, and the link
 * then goes to the chosen player. The account view is refreshed, or the other player restored,
 * only after the link has succeeded.
 */
using Kestro.Networking.Proto;
using Pexa.Meta.Platform.Accounts;
using Pexa.Platform;

namespace Pexa.Meta.Operations;

public static partial class AccountCommand
{
    /// <summary>Links another login to the player. If the login already has a player, the user chooses which player to
    /// keep.</summary>
    public sealed record AddExtraAccount(AuthToken AuthToken, AuthType CurrentAuthType) : IQueuedCommand
    {
        /// <summary>Leaves the token out, since the text is logged.</summary>
        public override string ToString() => nameof(AddExtraAccount);

        public sealed class Handler(
            IARPCExecutor executor,
            IARPCErrorHandler errorHandler,
            IReadOnlyStateContainer<Player> state,
            IMediator mediator,
            IUseCurrentOrChoosePlayerProvider choosePlayerProvider,
            IAccountUpdater accountUpdater,
            IQuorlIdGameService? quorlIdGameService = null
        ) : OnlineCommandHandler<AddExtraAccount, pexaDTO.GetAccountStatusResponse>(executor, errorHandler)
        {
            protected override MSP.Request Request => MSP.Request.GET_ACCOUNT_STATUS;

            protected override ValidationResult Validate(AddExtraAccount command) => ValidationResult.Valid;

            protected override IMessage GetRequestArgs(AddExtraAccount command) => command.AuthToken;

            protected override void HandleResponse(pexaDTO.GetAccountStatusResponse response, AddExtraAccount command)
            {
                // No choice is needed here, as nobody owns the login. The refresh waits for the
                // link's result, because the server's list of logins does not change before that.
                if (response.Empty)
                {
                    Link(state.State.PlayerId, command).Subscribe(_ => accountUpdater.SetUpdateAccount());
                    return;
                }
                var taken =
                    response.Taken
                    ?? throw new InvalidOperationException("The server calls the login neither free nor taken.");
                // The first argument marks the current player, who is also one of the two options.
                // The owner's data comes from the server's answer, while the current player's is
                // built from local state.
                var current = new AccountPlateData(CurrentPlayer(), command.CurrentAuthType);
                var owner = new AccountPlateData(taken.ShortPlayer, taken.Account.AuthType);
                choosePlayerProvider.Start(
                    current,
                    [current, owner],
                    id => Link(id, command).Subscribe(_ => OnLinked(id, command)),
                    chosen => OnClosed(chosen, command)
                );
            }

            IObservable<Unit> Link(long playerId, AddExtraAccount command) =>
                mediator.Dispatch(new LinkAccount(playerId, command.AuthToken));

            pexaDTO.ShortPlayer CurrentPlayer()
            {
                var player = state.State;
                return new()
                {
                    PlayerId = player.PlayerId,
                    DisplayName = player.GetDisplayName(),
                    StylePoints = player.PlayerProgress.StylePoints,
                };
            }

            /// <summary>
            /// LinkAccount leaves the local state alone, so the state still holds the player from
            /// before the link. If that is player 7 and the user chose 12, the ids differ and
            /// player 12 must be restored; if they chose 7, refreshing the accounts is enough.
            /// </summary>
            void OnLinked(long playerId, AddExtraAccount command)
            {
                if (command.AuthToken.Type == AuthType.Quorl)
                    quorlIdGameService?.ConfirmQuorlIdLogin();
                if (playerId != state.State.PlayerId)
                    choosePlayerProvider.RestorePlayer();
                else
                    accountUpdater.SetUpdateAccount();
            }

            /// <summary>
            /// Closing without a choice sends no link, so a pending Quorl authorization is
            /// cancelled here. Other login types have nothing to cancel, and the service may be
            /// null, in which case the call is skipped.
            /// </summary>
            void OnClosed(bool chosen, AddExtraAccount command)
            {
                if (!chosen && command.AuthToken.Type == AuthType.Quorl)
                    quorlIdGameService?.CancelAuthorize();
                accountUpdater.SetUpdateAccount();
            }
        }
    }
}
