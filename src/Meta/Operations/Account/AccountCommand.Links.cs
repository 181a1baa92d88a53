/*
 * Links a login to a player on the server and removes one again. Both commands ignore the player
 * that the server returns, so whoever sends them must refresh the accounts or restore the player
 * afterwards.
 */
using Kestro.Networking.Proto;

namespace Pexa.Meta.Operations;

public static partial class AccountCommand
{
    /// <summary>
    /// PlayerId need not be the current player: AddExtraAccount passes the owner of the login when
    /// the user chooses to keep that one.
    /// </summary>
    public sealed record LinkAccount(long PlayerId, AuthToken AuthToken) : IQueuedCommand
    {
        /// <summary>Leaves the token out, since the text is logged.</summary>
        public override string ToString() => nameof(LinkAccount);

        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler)
            : OnlineCommandHandler<LinkAccount, pexaDTO.ExtendedPlayer>(executor, errorHandler)
        {
            protected override MSP.Request Request => MSP.Request.LINK_ACCOUNT;

            protected override ValidationResult Validate(LinkAccount command) => ValidationResult.Valid;

            protected override IMessage GetRequestArgs(LinkAccount command) =>
                new pexaDTO.LinkAccountRequest { PlayerId = command.PlayerId, Token = command.AuthToken };

            /// <summary>
            /// Deliberately empty, because the returned player may be another than the one in the
            /// local state. AddExtraAccount compares the ids and decides what to load.
            /// </summary>
            protected override void HandleResponse(pexaDTO.ExtendedPlayer response, LinkAccount command) { }

            /// <summary>
            /// The error about an account of the same type is tried first and ends here if it was
            /// handled. Any other error must reach the base class, or it would go unnoticed.
            /// </summary>
            protected override void ErrorHandle(IRPCResult result, LinkAccount command)
            {
                if (!result.HandleError(pexaDTO.RequestErrorCode.AccountOfSameTypeLinked))
                    base.ErrorHandle(result, command);
            }
        }
    }

    public sealed record UnlinkAccount(quibDTO.Account Account) : IQueuedCommand
    {
        /// <summary>Leaves the login out, since the text is logged.</summary>
        public override string ToString() => nameof(UnlinkAccount);

        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler)
            : OnlineCommandHandler<UnlinkAccount, pexaDTO.ExtendedPlayer>(executor, errorHandler)
        {
            protected override MSP.Request Request => MSP.Request.UNLINK_ACCOUNT;

            protected override ValidationResult Validate(UnlinkAccount command) => ValidationResult.Valid;

            protected override IMessage GetRequestArgs(UnlinkAccount command) =>
                new pexaDTO.UnLinkAccountRequest { Account = command.Account };

            /// <summary>
            /// The local state does not change here, so a list of logins that was fetched earlier
            /// still shows the removed one until it is fetched again.
            /// </summary>
            protected override void HandleResponse(pexaDTO.ExtendedPlayer response, UnlinkAccount command) { }
        }
    }
}
